using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>
/// Decides what each player pays to take part, and pays the prizes. The chips of a tournament are worth nothing outside it, so none of them
/// ever reaches a player's bank.
/// </summary>
public sealed class TournamentBank(TournamentTable table, TableServices services) : TableBank(table, services)
{
    /// <summary>Seats a player without taking anything, since nobody pays before the tournament begins.</summary>
    public override Seat? BuyIn(Hold hold)
    {
        var player = Services.Accounts.Get(hold.PlayerId);
        return new(hold.Number, player.Id, player.Nickname, player.Level, table.Kind.StartingChips) { BuyIn = hold.BuyIn, IsPaidFor = hold.IsPaidFor };
    }

    public override bool Add(Seat seat, long chips, long buyIn) => false;

    public override void Store(Seat seat) => table.Store.StoreChips(seat);

    public override void CashOut(Seat seat) { }

    /// <summary>
    /// Returns what a player pays to take part: a ticket if they have one for this buy-in, or else chips. Null if they can't pay. A player
    /// whose seat was reserved with a ticket never pays chips.
    /// </summary>
    public Prize? FeeOf(Seat seat)
    {
        if (table.Kind.IsPaidFor(seat.PlayerId, seat.BuyIn, Services, table)) return Prize.Item(table.Kind.Ticket ?? 0);
        return !seat.IsPaidFor && BalanceOf(seat).Chips >= seat.BuyIn ? Prize.Chips(seat.BuyIn) : null;
    }

    /// <summary>
    /// Pays the prize and the experience for a place, in the transaction that stores the place. A player who gives up without a prize gains
    /// no experience.
    /// </summary>
    public XpData Reward(Seat seat, Placing placing, bool hasGivenUp)
    {
        if (placing.Prize > 0) Services.Purse.Give(seat.PlayerId, Prize.Chips(placing.Prize));
        if (placing.Place == 0 && table.Kind.Collected is { } item) Services.Features.Get<CupsFeature>()?.Rings.Count(seat.PlayerId, item);
        var gained = GainXp(seat, hasGivenUp && placing.Prize == 0 ? 0 : table.XpMultiplier * TournamentKind.XpFor(placing.Place), "placement");
        gained.xpForPlacement = true;
        return gained;
    }

    protected override void StoreStacks(IReadOnlyList<Seat> players)
    {
        ForgetOpenBets();
        table.Settle(players);
    }
}
