using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Shop;

namespace Quillfern.Server.Wheels;

/// <summary>
/// Turns of the wheel that the merchant sells. Wheels pay in prize units, so a turn is worth more to a richer player. Richer players
/// therefore get fewer turns for the same price, so that turns are about as good a bargain as chips.
/// </summary>
internal sealed class SpinPacks(Services services)
{
    /// <summary>Stores which packages each player has been shown. The player can still buy these packages after becoming richer.</summary>
    public const string STORAGE =
        "CREATE TABLE spin_pack_shown (account INTEGER NOT NULL REFERENCES account (id), package INTEGER NOT NULL, "
            + "PRIMARY KEY (account, package)) STRICT, WITHOUT ROWID";

    private const int FIRST = 2101, GOLDEN = 2110, BETWEEN_TRAYS = 20;

    /// <summary>The place of the middle pack on its tray, and of the cheaper one that replaces this pack during a sale.</summary>
    private const int MIDDLE = 1, CHEAPER = 5;

    /// <summary>The name of the sale, and of the ration by which each player gets one cheaper pack.</summary>
    private const string SALE = "spinSale";

    /// <summary>For these seconds after a purchase, the player gets no other cheaper pack. The next sale begins later.</summary>
    private const long BETWEEN_SALES = 3 * SecondsIn.DAY;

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

    /// <summary>For each tray, what the middle pack costs during a sale: 40 percent less.</summary>
    private static readonly string[] m_SalePrices = ["1.49", "1.49", "2.99", "11.99"];

    private static readonly (double Cents, string Price)[] m_Golden = [(12, "0.19"), (50, "0.29"), (200, "0.99"), (600, "3.99"), (double.MaxValue, "11.99")];

    public static IReadOnlyList<PackageData> Tokens { get; } =
        [.. m_Trays.SelectMany(static (tray, place) => tray.Packs.Select((pack, i) => Pack(NumberOf(place, i), ItemIds.SPIN_TOKEN, pack.Turns, pack.Price)))];

    /// <summary>The packs of the sale. The discount is what their former prices add to them, in percent.</summary>
    public static IReadOnlyList<PackageData> CheaperTokens { get; } = [.. m_Trays.Select(static (tray, place) =>
    {
        var pack = Pack(NumberOf(place, CHEAPER), ItemIds.SPIN_TOKEN, tray.Packs[MIDDLE].Turns, m_SalePrices[place]);
        pack.DiscountPercentage = 66;
        return pack;
    })];

    public static IReadOnlyList<PackageData> GoldenTokens { get; } =
        [.. m_Golden.Select(static (offer, i) => Pack(GOLDEN + i, ItemIds.GOLDEN_SPIN_TOKEN, 1, offer.Price))];

    /// <summary>
    /// Plans the sale. It takes place in UTC, so a game that has started before it shows the cheaper pack only after its next start, or after
    /// the player has bought another pack.
    /// </summary>
    public void Begin() => services.Schedule.Plan(SALE, Rhythms.Weekly(DayOfWeek.Thursday));

    /// <summary>
    /// Returns the packs that the game offers when the player has no token left. During a sale, a cheaper pack replaces the middle one until
    /// the player has bought it.
    /// </summary>
    public IEnumerable<PromotionMessageData> PromotionsFor(Account player)
    {
        var tray = TrayFor(player);
        var sale = CanBuyCheaper(player.Id) ? services.Schedule.Now(SALE) : null;
        for (var i = 0; i < m_Trays[tray].Packs.Length; i++)
        {
            var end = i == MIDDLE ? sale?.End ?? 0 : 0;
            if (end > 0) yield return Make(CHEAPER, 0, end);
            yield return Make(i, end, int.MaxValue);

            PromotionMessageData Make(int place, long from, long until) => new()
            {
                MessageId = NumberOf(tray, place),
                StartTime = from,
                EndTime = until,
                Priority = i,
                Trigger = PromotionTriggers.OUT_OF_SPINS,
                Packages = [Show(player, NumberOf(tray, place))],
            };
        }
    }

    /// <summary>Whether the player can still buy a pack of the sale.</summary>
    public bool IsCheaperFor(Account player, int package) =>
        services.Schedule.Now(SALE, Ware.SECONDS_TO_PAY) is not null && CanBuyCheaper(player.Id) && IsFor(player, package);

    public void RecordCheaperSale(int player) => services.Rations.TryTake(player, SALE, BETWEEN_SALES);

    private bool CanBuyCheaper(int player) => services.Clock.HasCome(services.Rations.NextOf(player, SALE, BETWEEN_SALES));

    /// <summary>Returns the package that the player can buy to turn the golden wheel.</summary>
    public int GoldenFor(Account player) => Show(player, GOLDEN + Array.FindIndex(m_Golden, offer => Cents(player, GOLDEN_UNITS) <= offer.Cents));

    public bool IsFor(Account player, int package) =>
        services.Database.Number($"SELECT count(*) FROM spin_pack_shown WHERE account = {player.Id} AND package = {package}") > 0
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
        services.Database.Execute($"INSERT OR IGNORE INTO spin_pack_shown (account, package) VALUES ({player.Id}, {package})");
        return package;
    }
}
