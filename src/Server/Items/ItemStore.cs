using Quillfern.Protocol.Items;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Items;

/// <summary>Stores how many of each item the players own.</summary>
internal sealed class ItemStore(Database database)
{
    public static readonly IReadOnlyList<string> Storage =
    [
        """
        CREATE TABLE item (
            account INTEGER NOT NULL REFERENCES account (id), id INTEGER NOT NULL, amount INTEGER NOT NULL CHECK (amount >= 0),
            PRIMARY KEY (account, id)) STRICT, WITHOUT ROWID
        """,
        // Each change to a player's items also raises the version number of their balance, by which clients recognise the newest balance.
        "CREATE TRIGGER item_gained AFTER INSERT ON item BEGIN UPDATE account SET balance = balance + 1 WHERE id = new.account; END",
        "CREATE TRIGGER item_changed AFTER UPDATE ON item BEGIN UPDATE account SET balance = balance + 1 WHERE id = new.account; END",
    ];

    /// <summary>Returns the player's items, without those that are used up.</summary>
    public IReadOnlyList<OwnedItem> Of(int player) => database.Query($"SELECT id, amount FROM item WHERE account = {player} AND amount > 0",
        static row => new OwnedItem { ItemId = row.GetInt32(0), Amount = row.GetInt64(1) });

    public long AmountOf(int player, int id) => database.Number($"SELECT amount FROM item WHERE account = {player} AND id = {id}");

    public void Add(int player, int id, long amount) => database.Execute($"""
        INSERT INTO item (account, id, amount) VALUES ({player}, {id}, {amount}) ON CONFLICT (account, id) DO UPDATE SET amount = amount + {amount}
        """);

    /// <summary>Takes items from the player. Returns false and changes nothing if the player has too few.</summary>
    public bool TryTake(int player, int id, long amount) =>
        database.Execute($"UPDATE item SET amount = amount - {amount} WHERE account = {player} AND id = {id} AND amount >= {amount}") == 1;
}
