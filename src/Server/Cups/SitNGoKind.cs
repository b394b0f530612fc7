using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>Sit and go: a cup that begins as soon as all seats are taken. The house keeps a tenth of the fees.</summary>
/// <param name="First">The winner's prize.</param>
public sealed record SitNGoKind(int SaloonId, int Level, long Fee, long First, long Second, int XpMultiplier)
    : TournamentKind(SaloonId, Level, Fee, Fee, SeatCount: 5, XpMultiplier)
{
    public static IReadOnlyList<SitNGoKind> All { get; } =
    [
        new(2001, 1, 10_000, 32_000, 13_000, 1) { Ticket = ItemIds.SIT_N_GO_TICKET, Ring = ItemIds.RINGS },
        new(2002, 4, 50_000, 160_000, 65_000, 1) { UnlockPrice = 40, Ticket = ItemIds.ACORN_TICKET, Ring = ItemIds.RINGS + 1 },
        new(2003, 7, 250_000, 800_000, 325_000, 2) { UnlockPrice = 80, Ring = ItemIds.RINGS + 6 },
        new(2004, 10, 1_000_000, 3_200_000, 1_300_000, 3) { UnlockPrice = 150, Ring = ItemIds.RINGS + 7 },
    ];

    public override string Saloon => SaloonTypes.SIT_N_GO;

    public override string WinName => "sitngowon";

    public override int Template => (Event is null ? 600 : 650) + Number;

    public override long StartingChips => 7_500;

    public override TimeSpan BlindTime => TimeSpan.FromMinutes(3);

    protected override string Name => "Sit and go";

    public override string LanguageKey => Event is null ? $"SIT_AND_GO_{Number}" : base.LanguageKey;

    public override double EaseFor(long buyIn) => buyIn switch { < 50_000 => 1, < 250_000 => 0.7, < 1_000_000 => 0.35, _ => 0 };

    public override IReadOnlyList<long> DrawPrizes(long buyIn, TableChance chance) => [First, Second];

    public override (string, TournamentResultBaseData) TellResult(Placing placing, TimeSpan duration) => (
        TournamentCommands.ON_SIT_N_GO_RESULT,
        new SitNGoResultData
        {
            place = placing.Place,
            prize = placing.Prize,
            badgeProgressionMade = IsNearerToPrize(placing),
            tournamentDuration = duration.TotalSeconds,
        });

    protected override void Describe(TournamentTemplate template)
    {
        base.Describe(template);
        template.PrizeDistribution = [First, Second];
    }
}
