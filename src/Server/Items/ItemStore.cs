using Quillfern.Protocol.Items;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Items;

/// <summary>Who owns how many of which thing.</summary>
internal sealed class ItemStore(Database database)
{
    public static readonly IReadOnlyList<string> Storage =
    [
        """
        CREATE TABLE item (
            account INTEGER NOT NULL REFERENCES account (id), id INTEGER NOT NULL, amount INTEGER NOT NULL CHECK (amount >= 0),
            PRIMARY KEY (account, id)) STRICT, WITHOUT ROWID
        """,
        // Things are a part of the balance, so that clients know the newest here too.
        "CREATE TRIGGER item_gained AFTER INSERT ON item BEGIN UPDATE account SET balance = balance + 1 WHERE id = new.account; END",
        "CREATE TRIGGER item_changed AFTER UPDATE ON item BEGIN UPDATE account SET balance = balance + 1 WHERE id = new.account; END",
    ];

    /// <summary>What the player has used up isn't told.</summary>
    public IReadOnlyList<OwnedItem> Of(int player) => database.Query($"SELECT id, amount FROM item WHERE account = {player} AND amount > 0",
        static row => new OwnedItem { ItemId = row.GetInt32(0), Amount = row.GetInt64(1) });

    public long AmountOf(int player, int id) => database.Number($"SELECT amount FROM item WHERE account = {player} AND id = {id}");

    public void Add(int player, int id, long amount) => database.Execute($"""
        INSERT INTO item (account, id, amount) VALUES ({player}, {id}, {amount}) ON CONFLICT (account, id) DO UPDATE SET amount = amount + {amount}
        """);

    /// <summary>False, without a change, when the player has fewer.</summary>
    public bool TryTake(int player, int id, long amount) =>
        database.Execute($"UPDATE item SET amount = amount - {amount} WHERE account = {player} AND id = {id} AND amount >= {amount}") == 1;
}
