using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Purchases;

/// <summary>A payment that was made.</summary>
/// <param name="IsOpen">Whether the buyer still has to confirm that the goods have arrived.</param>
public sealed record StorePayment(int Account, StoreReceipt Receipt, int Cents, bool IsOpen);

/// <summary>Stores who has paid for what, and how much play money each player has.</summary>
public sealed class StoreBook(Database database, PlayerDays days)
{
    /// <summary>
    /// The text with which the references of payments outside the game begin. The server itself confirms that the goods of such payments
    /// have arrived.
    /// </summary>
    public const string OUTSIDE = "outside-";

    private const int PER_DAY = 1_00;
    private const int MOST = 100_00;

    public static readonly IReadOnlyList<string> Storage =
    [
        "CREATE TABLE store_purse (account INTEGER PRIMARY KEY REFERENCES account (id), "
            + "cents INTEGER NOT NULL CHECK (cents >= 0), day INTEGER NOT NULL) STRICT",
        """
        CREATE TABLE store_payment (
            receipt TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES account (id), sku TEXT NOT NULL, reference TEXT NOT NULL,
            payload TEXT NOT NULL, cents INTEGER NOT NULL, is_open INTEGER NOT NULL, UNIQUE (account, reference)) STRICT, WITHOUT ROWID
        """,
    ];

    /// <summary>
    /// Returns the player's play money. For each day since the last call, the daily amount is added first, up to a limit.
    /// </summary>
    public PlayMoney PurseOf(int player)
    {
        var today = days.Today(player);
        var known = database.Query($"SELECT cents, day FROM store_purse WHERE account = {player}", static row =>
            (Cents: row.GetInt64(0), Day: row.GetInt64(1)));
        var (cents, day) = known is [var purse] ? purse : (0, today - 1);
        if (day >= today) return Told(cents);
        cents = Math.Min(MOST, cents + (today - day) * PER_DAY);
        database.Execute($"INSERT OR REPLACE INTO store_purse (account, cents, day) VALUES ({player}, {cents}, {today})");
        return Told(cents);

        static PlayMoney Told(long cents) => new() { Cents = (int)cents, PerDay = PER_DAY, Most = MOST };
    }

    public StorePayment? Find(string receipt) =>
        Read($"SELECT account, receipt, sku, reference, payload, cents, is_open FROM store_payment WHERE receipt = {receipt}").SingleOrDefault();

    public StorePayment? Find(int player, string reference) =>
        Read($"""
            SELECT account, receipt, sku, reference, payload, cents, is_open FROM store_payment
            WHERE account = {player} AND reference = {reference}
            """).SingleOrDefault();

    public IReadOnlyList<StorePayment> OpenOf(int player, bool isOutside = false) =>
        [.. Read($"SELECT account, receipt, sku, reference, payload, cents, is_open FROM store_payment WHERE account = {player} AND is_open = 1")
            .Where(payment => payment.Receipt.Reference.StartsWith(OUTSIDE, StringComparison.Ordinal) == isOutside)];

    /// <summary>Takes the price from the player's play money, and records the payment. Null if they don't have enough.</summary>
    public StorePayment? Pay(int player, int cents, StoreReceipt receipt) => database.Atomically(() =>
    {
        if (PurseOf(player).Cents < cents) return null;
        database.Execute($"UPDATE store_purse SET cents = cents - {cents} WHERE account = {player}");
        database.Execute($"""
            INSERT INTO store_payment (receipt, account, sku, reference, payload, cents, is_open)
            VALUES ({receipt.Receipt}, {player}, {receipt.Sku}, {receipt.Reference}, {receipt.Payload}, {cents}, 1)
            """);
        return new StorePayment(player, receipt, cents, true);
    });

    /// <summary>Confirms that the goods have arrived. False if the player has no such payment.</summary>
    public bool Close(int player, string receipt) =>
        database.Execute($"UPDATE store_payment SET is_open = 0 WHERE account = {player} AND receipt = {receipt}") == 1;

    public void Fill(int player, int cents)
    {
        PurseOf(player);
        database.Execute($"UPDATE store_purse SET cents = {cents} WHERE account = {player}");
    }

    private List<StorePayment> Read(FormattableString sql) => database.Query(sql, static row => new StorePayment(
        row.GetInt32(0),
        new() { Receipt = row.GetString(1), Sku = row.GetString(2), Reference = row.GetString(3), Payload = row.GetString(4) },
        row.GetInt32(5),
        row.GetBoolean(6)));
}
