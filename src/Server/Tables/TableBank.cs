using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tables;

/// <summary>
/// Moves chips between the players' banks and a table. Each step changes both or neither, and is stored before any client is told.
/// </summary>
public class TableBank(Table table, TableServices services)
{
    private const int XP_PER_HAND = 10;

    private readonly Database m_Database = services.Database;
    private readonly AccountStore m_Accounts = services.Accounts;
    private readonly Purse m_Purse = services.Purse;

    protected TableServices Services => services;

    /// <summary>Returns the chips in the bank of a player or villager, as everybody sees them.</summary>
    public long Of(Seat seat) => seat.Villager?.Chips ?? BalanceOf(seat).Chips;

    public Balance BalanceOf(Seat seat) => m_Purse.Of(seat.PlayerId);

    /// <summary>Pays the buy-in for a reserved seat. Returns null if the player's bank doesn't hold enough chips.</summary>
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

    /// <summary>Moves more chips from the player's bank to the table. Returns false if the bank doesn't hold enough.</summary>
    /// <param name="buyIn">The stack size that an automatic top-off restores from now on.</param>
    public virtual bool Add(Seat seat, long chips, long buyIn)
    {
        var isPaid = m_Database.Atomically(() =>
        {
            if (!m_Purse.TryTake(seat.PlayerId, Prize.Chips(chips))) return false;
            m_Database.Execute($"""
                UPDATE seat SET chips = chips + {chips}, buy_in = {buyIn}, brought = brought + {chips}
                WHERE table_id = {table.Id} AND account = {seat.PlayerId}
                """);
            return true;
        });
        if (!isPaid) return false;
        seat.Chips += chips;
        seat.Brought += chips;
        seat.BuyIn = buyIn;
        return true;
    }

    /// <summary>
    /// Takes chips out of the game. The player doesn't get them back if the running hand becomes void. The stack is lower as soon as this is
    /// stored.
    /// </summary>
    public void Spend(Seat seat, long chips)
    {
        m_Database.Execute($"UPDATE seat SET chips = chips - {chips} WHERE table_id = {table.Id} AND account = {seat.PlayerId}");
        m_Database.Afterwards(() => seat.Chips -= chips);
    }

    public virtual void Store(Seat seat) => m_Database.Execute($"""
        UPDATE seat SET chips = {seat.Stack}, buy_in = {seat.BuyIn}, brought = {seat.Brought} WHERE table_id = {table.Id} AND account = {seat.PlayerId}
        """);

    /// <summary>
    /// Moves the stack to the player's bank. Their chips in the pot of a running hand are stored, so that they get them back if the hand
    /// never ends.
    /// </summary>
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

    /// <summary>Stores who is dealt in, so that these players can be told if the hand never ends.</summary>
    public virtual void BeginHand(IEnumerable<Seat> players) => m_Database.Atomically(() =>
    {
        foreach (var seat in players.Where(static seat => !seat.IsBot))
            m_Database.Execute($"INSERT OR IGNORE INTO open_bet (table_id, account, chips) VALUES ({table.Id}, {seat.PlayerId}, 0)");
    });

    /// <summary>Stores the new stacks, and what the players have gained besides chips.</summary>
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

    /// <summary>Called when a hand is over. Players who left during the hand can no longer get their bets back.</summary>
    public void ForgetOpenBets() => m_Database.Execute($"DELETE FROM open_bet WHERE table_id = {table.Id}");

    /// <summary>Stores the stacks of everybody who was dealt in and hasn't left. Called in the transaction that stores the hand.</summary>
    protected virtual void StoreStacks(IReadOnlyList<Seat> players)
    {
        ForgetOpenBets();
        foreach (var seat in players.Where(seat => !seat.IsBot)) Store(seat);
    }

    /// <summary>Adds experience from the table, multiplied by the player's boosters.</summary>
    protected XpData GainXp(Seat seat, int gain, string reason)
    {
        var factor = services.Purse.ExperienceFactor(seat.PlayerId);
        gain *= factor;
        var before = services.Purse.Of(seat.PlayerId);
        var (_, xp) = services.Purse.GainExperience(seat.PlayerId, gain);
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
