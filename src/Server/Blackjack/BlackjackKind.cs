using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Lobby;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>A kind of blackjack table, with its bets and buy-ins.</summary>
/// <param name="Stakes">The possible bets, in rising order.</param>
public sealed record BlackjackKind(int SaloonId, int Level, IReadOnlyList<int> Stakes, long MinBuyIn, long MaxBuyIn)
    : TableKind(SaloonId, Level, MinBuyIn, MaxBuyIn, SeatCount: 5, XpMultiplier: 1)
{
    public const int MOST_TABLES = 1;

    public static IReadOnlyList<BlackjackKind> All { get; } =
    [
        new(4001, 1, [100, 250, 500, 1_000], 2_000, 20_000) { MostTables = MOST_TABLES },
        new(4002, 4, [1_000, 2_500, 5_000, 10_000], 20_000, 200_000)
        {
            MostTables = MOST_TABLES,
            Look = new() { TournamentSparkleAmount = SparkleAmount.One, TournamentSparkleSkinName = SparkleSkin.Pink },
        },
        new(4003, 8, [10_000, 25_000, 50_000, 100_000], 200_000, 2_000_000)
        {
            MostTables = MOST_TABLES,
            Look = new() { TournamentSparkleAmount = SparkleAmount.Three, TournamentSparkleSkinName = SparkleSkin.Blue },
        },
    ];

    public override string Saloon => SaloonTypes.BLACKJACK;

    public override string Zone => BlackjackCommands.ZONE;

    public override int Template => 800 + Number;

    public override long Unit => Stakes[0];

    public override int MostOfGame => MOST_TABLES;

    protected override string Name => "Blackjack";

    /// <summary>Returns the name of the style in which clients draw the chips of a bet.</summary>
    public string StyleOf(long stake) => stake < Stakes[Stakes.Count / 2] ? "low" : "high";

    public override Table Open(int id, bool isPrivate, TableServices services, Village village) => new BlackjackTable(id, this, isPrivate, services, village);

    protected override void Describe(TournamentTemplate template)
    {
        template.MinPlayersRequired = 1;
        template.BlackjackLevels = [.. Stakes.Select(stake => new BlackjackLevel(stake, StyleOf(stake)))];
    }
}
