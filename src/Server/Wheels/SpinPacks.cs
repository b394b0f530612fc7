using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Accounts;
using Quillfern.Server.Shop;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Wheels;

/// <summary>
/// Turns of the wheel that the merchant sells. Wheels pay in prize units, so a turn is worth more to a richer player. Richer players
/// therefore get fewer turns for the same price, so that turns are about as good a bargain as chips.
/// </summary>
internal sealed class SpinPacks(Database database)
{
    /// <summary>Stores which packages each player has been shown. The player can still buy these packages after becoming richer.</summary>
    public const string STORAGE =
        "CREATE TABLE spin_pack_shown (account INTEGER NOT NULL REFERENCES account (id), package INTEGER NOT NULL, "
            + "PRIMARY KEY (account, package)) STRICT, WITHOUT ROWID";

    private const int FIRST = 2101, GOLDEN = 2110, BETWEEN_TRAYS = 20;

    /// <summary>The prize units that a turn of each wheel brings on average, including the further turns that it wins.</summary>
    private const double UNITS = 11.6, GOLDEN_UNITS = 18.7;

    /// <summary>The packs for sale. Each tray is for players to whom a turn is worth this many cents at most.</summary>
    private static readonly (double Cents, (int Turns, string Price)[] Packs)[] m_Trays =
    [
        (75, [(3, "0.99"), (8, "2.49"), (14, "3.99")]),
        (16, [(10, "0.99"), (28, "2.49"), (50, "3.99")]),
        (400, [(1, "1.99"), (3, "4.99"), (7, "9.99")]),
        (double.MaxValue, [(1, "6.99"), (3, "19.99"), (8, "49.99")]),
    ];

    private static readonly (double Cents, string Price)[] m_Golden = [(12, "0.19"), (50, "0.29"), (200, "0.99"), (600, "3.99"), (double.MaxValue, "11.99")];

    public static IReadOnlyList<PackageData> Tokens { get; } =
        [.. m_Trays.SelectMany(static (tray, place) => tray.Packs.Select((pack, i) => Pack(NumberOf(place, i), ItemIds.SPIN_TOKEN, pack.Turns, pack.Price)))];

    public static IReadOnlyList<PackageData> GoldenTokens { get; } =
        [.. m_Golden.Select(static (offer, i) => Pack(GOLDEN + i, ItemIds.GOLDEN_SPIN_TOKEN, 1, offer.Price))];

    /// <summary>Returns the packs that the game offers when the player has no token left. These packs are always available.</summary>
    public IEnumerable<PromotionMessageData> PromotionsFor(Account player)
    {
        var tray = TrayFor(player);
        return m_Trays[tray].Packs.Select((_, i) => new PromotionMessageData
        {
            MessageId = NumberOf(tray, i),
            EndTime = int.MaxValue,
            Priority = i,
            Trigger = PromotionTriggers.OUT_OF_SPINS,
            Packages = [Show(player, NumberOf(tray, i))],
        });
    }

    /// <summary>Returns the package that the player can buy to turn the golden wheel.</summary>
    public int GoldenFor(Account player) => Show(player, GOLDEN + Array.FindIndex(m_Golden, offer => Cents(player, GOLDEN_UNITS) <= offer.Cents));

    public bool IsFor(Account player, int package) =>
        database.Number($"SELECT count(*) FROM spin_pack_shown WHERE account = {player.Id} AND package = {package}") > 0
        || package == GoldenFor(player) || PromotionsFor(player).Any(promotion => promotion.Packages.Contains(package));

    private static int TrayFor(Account player) =>
        m_Trays.Index().Where(tray => Cents(player, UNITS) <= tray.Item.Cents).MinBy(static tray => tray.Item.Cents).Index;

    /// <summary>Returns how many cents the merchant charges for chips that are worth this many prize units.</summary>
    private static double Cents(Account player, double units) => units * PrizeUnit.For(player) / ShopFeature.ChipsForCent(player.Level);

    private static int NumberOf(int tray, int place) => FIRST + BETWEEN_TRAYS * tray + place;

    private static PackageData Pack(int id, int token, int turns, string price) =>
        new() { PackageId = id, Sku = $"com.orvanesoft.quillfern.wheel{id}", DollarPrice = price, Items = [new() { ItemId = token, Amount = turns }] };

    private int Show(Account player, int package)
    {
        database.Execute($"INSERT OR IGNORE INTO spin_pack_shown (account, package) VALUES ({player.Id}, {package})");
        return package;
    }
}
