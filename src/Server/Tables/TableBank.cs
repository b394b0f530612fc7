using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tables;

/// <summary>Moves chips between banks and a table. Each step is stored before it is told, and changes both sides or neither.</summary>
public class TableBank(Table table, TableServices services)
{
    private const int XP_PER_HAND = 10;

    private readonly Database m_Database = services.Database;
    private readonly AccountStore m_Accounts = services.Accounts;
    private readonly Purse m_Purse = services.Purse;

    protected TableServices Services => services;

    /// <summary>The bank that everybody sees.</summary>
    public long Of(Seat seat) => seat.Villager?.Chips ?? BalanceOf(seat).Chips;

    public Balance BalanceOf(Seat seat) => m_Purse.Of(seat.PlayerId);

    /// <summary>Null when the bank doesn't hold the buy-in.</summary>
    public virtual Seat? BuyIn(Hold hold) => m_Database.Atomically(() =>
    {
        if (!m_Purse.TryTake(hold.PlayerId, Prize.Chips(hold.BuyIn))) return null;
        m_Database.Execute($"""
            INSERT INTO seat (table_id, account, number, chips, buy_in, brought)
            VALUES ({table.Id}, {hold.PlayerId}, {hold.Number}, {hold.BuyIn}, {hold.BuyIn}, {hold.BuyIn})
            """);
        var player = m_Accounts.Get(hold.PlayerId);
        return new Seat(hold.Number, player.Id, player.Nickname, player.Level, hold.BuyIn);
    });

    /// <summary>More chips between hands. False when the bank doesn't hold them.</summary>
    public virtual bool Add(Seat seat, long chips)
    {
        var isPaid = m_Database.Atomically(() =>
        {
            if (!m_Purse.TryTake(seat.PlayerId, Prize.Chips(chips))) return false;
            m_Database.Execute($"""
                UPDATE seat SET chips = chips + {chips}, brought = brought + {chips} WHERE table_id = {table.Id} AND account = {seat.PlayerId}
                """);
            return true;
        });
        if (!isPaid) return false;
        seat.Chips += chips;
        seat.Brought += chips;
        return true;
    }

    /// <summary>Takes chips out of the game. What a running hand would give back is less by them, too.</summary>
    public void Spend(Seat seat, long chips)
    {
        m_Database.Execute($"UPDATE seat SET chips = chips - {chips} WHERE table_id = {table.Id} AND account = {seat.PlayerId}");
        seat.Chips -= chips;
    }

    public virtual void Store(Seat seat) => m_Database.Execute($"""
        UPDATE seat SET chips = {seat.Stack}, buy_in = {seat.BuyIn}, brought = {seat.Brought} WHERE table_id = {table.Id} AND account = {seat.PlayerId}
        """);

    /// <summary>The stack goes to the bank. What the player has in the pot of a running hand is his again if that hand never ends.</summary>
    public virtual void CashOut(Seat seat) => m_Database.Atomically(() =>
    {
        m_Purse.Give(seat.PlayerId, Prize.Chips(seat.Stack));
        m_Database.Execute($"DELETE FROM seat WHERE table_id = {table.Id} AND account = {seat.PlayerId}");
        if (seat.Hand is { PutIn: > 0 } hand)
            m_Database.Execute($"""
                INSERT INTO open_bet (table_id, account, chips) VALUES ({table.Id}, {seat.PlayerId}, {hand.PutIn})
                ON CONFLICT DO UPDATE SET chips = chips + excluded.chips
                """);
    });

    /// <summary>Notes who is dealt in: when the hand never ends he is told so, and has lost nothing by it.</summary>
    public virtual void BeginHand(IEnumerable<Seat> players) => m_Database.Atomically(() =>
    {
        foreach (var seat in players.Where(static seat => !seat.IsBot))
            m_Database.Execute($"INSERT OR IGNORE INTO open_bet (table_id, account, chips) VALUES ({table.Id}, {seat.PlayerId}, 0)");
    });

    /// <summary>Stores the new stacks, and what the hand has brought to the players besides chips.</summary>
    /// <param name="gained">Called for everybody who has gained experience.</param>
    public void EndHand(PlayedHand played, Action<Seat, XpData> gained)
    {
        Seat[] players = [.. table.Seats.Taken.Where(seat => seat.Hand is not null)];
        m_Database.Atomically(() =>
        {
            StoreStacks(players);
            foreach (var seat in players.Where(static seat => seat is { Line: not null, TakesPart: true }))
                gained(seat, GainXp(seat, XP_PER_HAND * table.XpMultiplier, "hand"));
            services.Features.Count(played);
        });
        foreach (var seat in players) (seat.Chips, seat.Hand) = (seat.Stack, null);
    }

    /// <summary>The hand is over: who has left in the middle of it gets nothing back any more.</summary>
    public void ForgetOpenBets() => m_Database.Execute($"DELETE FROM open_bet WHERE table_id = {table.Id}");

    /// <summary>Called in the transaction that stores a hand, for everybody who was dealt in and hasn't left.</summary>
    protected virtual void StoreStacks(IReadOnlyList<Seat> players)
    {
        ForgetOpenBets();
        foreach (var seat in players.Where(seat => !seat.IsBot)) Store(seat);
    }

    /// <summary>Adds experience from the table, as often as the player's boosters say.</summary>
    protected XpData GainXp(Seat seat, int gain, string reason)
    {
        var factor = services.Purse.ExperienceFactor(seat.PlayerId);
        gain *= factor;
        var before = services.Purse.Of(seat.PlayerId);
        (seat.Level, var xp) = services.Purse.GainExperience(seat.PlayerId, gain);
        var after = services.Purse.Of(seat.PlayerId);
        return new()
        {
            playerIndex = seat.Number,
            userId = seat.PlayerId,
            xpAdded = gain,
            xpTotal = (int)xp,
            multiply = table.XpMultiplier,
            reason = reason,
            doubler = factor > 1,
            bank = after == before ? null : after,
        };
    }
}
