using System.Globalization;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Purchases;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Shop;

/// <summary>Stores the orders of players: the goods as they were shown, and whether the player has received them.</summary>
internal sealed class OrderBook(Database database)
{
    public const string STORAGE = """
        CREATE TABLE shop_order (
            account INTEGER NOT NULL REFERENCES account (id), reference TEXT NOT NULL, package INTEGER NOT NULL, cents INTEGER NOT NULL,
            goods TEXT NOT NULL, is_paid INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, reference)) STRICT, WITHOUT ROWID
        """;

    public Order? Find(int player, string reference) => database.Query(
        $"SELECT package, cents, goods, is_paid FROM shop_order WHERE account = {player} AND reference = {reference}",
        static row => new Order(row.GetInt32(0), row.GetInt32(1), HttpRecord.Read<Goods>(JsonText.Parse(row.GetString(2))).All, row.GetBoolean(3)))
        .SingleOrDefault();

    /// <summary>Finds an order for a payment outside the game. Its number is enough, since nobody can guess it.</summary>
    public OutsideOrder? FindOutside(string reference) => !reference.StartsWith(StoreBook.OUTSIDE, StringComparison.Ordinal) ? null : database.Query(
        $"SELECT account, package, cents FROM shop_order WHERE reference = {reference}",
        row => new OutsideOrder(row.GetInt32(0), reference, row.GetInt32(1), row.GetInt32(2))).SingleOrDefault();

    /// <summary>Stores an order. If the player already has an order with this reference, the existing order isn't changed.</summary>
    public void Open(int player, string reference, int package, int cents, IReadOnlyList<Prize> goods) => database.Execute($"""
        INSERT OR IGNORE INTO shop_order (account, reference, package, cents, goods)
        VALUES ({player}, {reference}, {package}, {cents}, {new Goods { All = goods }.ToJson().ToJsonString()})
        """);

    public void NotePaid(int player, string reference) =>
        database.Execute($"UPDATE shop_order SET is_paid = 1 WHERE account = {player} AND reference = {reference}");

    public int CountPaid(int player) => (int)database.Number($"SELECT count(*) FROM shop_order WHERE account = {player} AND is_paid = 1");

    /// <summary>Deletes an order that won't be paid. Paid orders stay.</summary>
    public void Drop(int player, string reference) =>
        database.Execute($"DELETE FROM shop_order WHERE account = {player} AND reference = {reference} AND is_paid = 0");

    /// <summary>Returns the price that the player has paid most often, and the highest one. Both are texts such as "4.99".</summary>
    public (string Usual, string Highest) PricesOf(int player) => (
        Price(database.Number(
            $"SELECT cents FROM shop_order WHERE account = {player} AND is_paid = 1 GROUP BY cents ORDER BY count(*) DESC, cents DESC LIMIT 1")),
        Price(database.Number($"SELECT max(cents) FROM shop_order WHERE account = {player} AND is_paid = 1")));

    private static string Price(long cents) => (cents / 100m).ToString("0.00", CultureInfo.InvariantCulture);

    private sealed class Goods : HttpRecord
    {
        public IReadOnlyList<Prize> All = [];

        protected override void Fields(JsonKeys keys) => All = keys.List("goods", All);
    }
}

internal sealed record OutsideOrder(int Player, string Reference, int Package, int Cents);
internal sealed record Order(int Package, int Cents, IReadOnlyList<Prize> Goods, bool IsPaid);
