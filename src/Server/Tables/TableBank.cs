using Quillfern.Server.Accounts;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tables;

/// <summary>Moves chips between banks and a table. Each step is stored before it is told, and changes both sides or neither.</summary>
public sealed class TableBank(int table, Database database, AccountStore accounts)
{
    /// <summary>False when the bank doesn't hold the buy-in.</summary>
    public bool SitDown(int player, int seat, long buyIn) => database.Atomically(() =>
    {
        if (!accounts.Pay(player, -buyIn)) return false;
        database.Execute($"""
            INSERT INTO seat (table_id, account, number, chips, buy_in, brought) VALUES ({table}, {player}, {seat}, {buyIn}, {buyIn}, {buyIn})
            """);
        return true;
    });

    /// <summary>A rebuy or a top-off.</summary>
    public bool Add(Seat seat, long chips) => database.Atomically(() =>
    {
        if (!accounts.Pay(seat.PlayerId, -chips)) return false;
        database.Execute($"""
            UPDATE seat SET chips = chips + {chips}, brought = brought + {chips} WHERE table_id = {table} AND account = {seat.PlayerId}
            """);
        return true;
    });

    /// <param name="openBet">His part of the pot of a hand that goes on without him.</param>
    public void StandUp(int player, long chips, long openBet) => database.Atomically(() =>
    {
        accounts.Pay(player, chips);
        database.Execute($"DELETE FROM seat WHERE table_id = {table} AND account = {player}");
        if (openBet > 0)
            database.Execute($"""
                INSERT INTO open_bet (table_id, account, chips) VALUES ({table}, {player}, {openBet})
                ON CONFLICT DO UPDATE SET chips = chips + excluded.chips
                """);
    });

    /// <summary>The stacks at the end of a hand. What left players had in the pot has been won by somebody.</summary>
    public void EndHand(IEnumerable<Seat> players)
    {
        foreach (var seat in players)
            database.Execute($"UPDATE seat SET chips = {seat.Stack} WHERE table_id = {table} AND account = {seat.PlayerId}");
        database.Execute($"DELETE FROM open_bet WHERE table_id = {table}");
    }
}
