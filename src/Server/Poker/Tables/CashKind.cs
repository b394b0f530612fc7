using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>A kind of cash table, with its blinds and buy-ins.</summary>
/// <param name="BankLow">The lobby recommends the table to players with at least this many chips in their bank.</param>
public sealed record CashKind(
    int SaloonId, int Level, int SmallBlind, int BigBlind, long MinBuyIn, long MaxBuyIn, long BankLow, long BankHigh, int SeatCount, int XpMultiplier)
    : TableKind(SaloonId, Level, MinBuyIn, MaxBuyIn, SeatCount, XpMultiplier)
{

    public static IReadOnlyList<CashKind> All { get; } =
    [
        new(1001, 1, 50, 100, 5_000, 50_000, 0, 100_000, 5, 1),
        new(1002, 2, 200, 400, 8_000, 44_000, 100_000, 600_000, 9, 1),
        new(1003, 4, 1_000, 2_000, 40_000, 220_000, 600_000, 3_000_000, 6, 2),
        new(1004, 7, 5_000, 10_000, 200_000, 1_100_000, 3_000_000, 8_000_000, 9, 2),
        new(1005, 10, 25_000, 50_000, 1_000_000, 4_600_000, 8_000_000, 40_000_000, 6, 3),
    ];

    public HandRules Rules { get; init; } = new();

    public override string Saloon => SaloonTypes.CASH_GAME;

    public override string Zone => TableCommands.ZONE;

    public override int Template => (Event is null ? 500 : 550) + Number;

    public override long Unit => BigBlind;

    protected override string Name => "Cash";

    public override Table Open(int id, bool isPrivate, TableServices services, Village village) => new CashTable(id, this, isPrivate, services, village);

    protected override void Describe(TournamentTemplate template)
    {
        (template.PlayNowBrLow, template.PlayNowBrHigh) = (BankLow, BankHigh);
        template.LpMultiplier = XpMultiplier;
        (template.IsRoyalPoker, template.IsAllInOrFold) = (Rules.LowestCard > 0, Rules.IsAllInOrFold);
        template.BlindLevels = [new(SmallBlind, BigBlind)];
        // A tip is one small blind, and nobody can give away their last chips.
        (template.IsTipTheDealerEnabled, template.MinTipTheDealerBuyInPercentage) = (true, 100.0 * SmallBlind / template.MinBuyInValue);
    }
}
