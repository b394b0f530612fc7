using Quillfern.Protocol.Offers;
using Quillfern.Server.Boardwalk;
using Quillfern.Server.Core;
using Quillfern.Server.Purchases;
using Quillfern.Server.Tower;

namespace Quillfern.Server.Promotions;

/// <summary>
/// Packs with half as much on top, which are offered for two hours: once a day chips to players who have hardly any left, and once a week
/// board money to players who have the cards for a house but can't pay for it. Players who can't pay for the pack with their play money are
/// offered a smaller one.
/// </summary>
internal sealed class EveningOffer(Services services)
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        "CREATE TABLE evening_offer (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL, "
            + "began_at INTEGER NOT NULL, is_sold INTEGER NOT NULL) STRICT",
        $"INSERT INTO ration (account, what, last) SELECT account, '{BEGUN}', began_at FROM evening_offer WHERE is_sold = 0",
        .. Rations.TakeOver(OFFER, "day"),
    ];

    private const string OFFER = "evening_offer", BEGUN = "evening_offer_begun", SMALL_BEGUN = "small_evening_offer_begun";
    private const string MONEY_OFFER = "money_offer", MONEY_BEGUN = "money_offer_begun", SMALL_MONEY_BEGUN = "small_money_offer_begun";

    private const long FEW_CHIPS = 10_000, SECONDS = 2 * 60 * 60;

    /// <summary>
    /// Returns the player's current offer. If there is none, returns a new offer, or null if the player can't have one now. Board money is
    /// offered only if there is no offer of chips.
    /// </summary>
    public OfferData? Check(Account player) =>
        Check(player.Id, DealPackages.EVENING, DealPackages.SMALL_EVENING, () => HasFewChips(player) && services.Rations.TryTake(player.Id, OFFER))
        ?? Check(player.Id, DealPackages.MONEY, DealPackages.SMALL_MONEY, () =>
            services.Get<BoardwalkFeature>()?.LacksOnlyMoney(player) == true && services.Rations.TryTake(player.Id, MONEY_OFFER, SecondsIn.WEEK));

    /// <param name="lenience">Seconds after its end in which the offer still counts as open.</param>
    public bool IsOpen(int player, int package, long lenience) =>
        BeganAt(player, package) is > 0 and var began && services.Clock.Seconds < began + SECONDS + lenience;

    public void End(int player, int package) => services.Rations.Record(player, RationOf(package), 0);

    /// <summary>Returns the current one of two offers. If there is none and a new one is due, begins the one that the player can pay for.</summary>
    private OfferData? Check(int player, int package, int small, Func<bool> isDue)
    {
        if (IsOpen(player, package, 0)) return Make(player, package);
        if (IsOpen(player, small, 0)) return Make(player, small);
        if (!isDue()) return null;
        var price = DealPackages.All.Single(one => one.PackageId == package).PriceInCents;
        var affordable = services.Get<PurchasesFeature>()?.Book.PurseOf(player).Cents < price ? small : package;
        services.Rations.Record(player, RationOf(affordable), services.Clock.Seconds);
        return Make(player, affordable);
    }

    private bool HasFewChips(Account player) =>
        player.Chips + player.ChipsAtTables + (services.Get<TowerFeature>()?.ChipsOf(player.Id) ?? 0) < FEW_CHIPS;

    private static string RationOf(int package) => package switch
    {
        DealPackages.EVENING => BEGUN,
        DealPackages.SMALL_EVENING => SMALL_BEGUN,
        DealPackages.MONEY => MONEY_BEGUN,
        _ => SMALL_MONEY_BEGUN,
    };

    /// <summary>
    /// Returns when the offer began, in server seconds. 0 if there is no offer, if the player has bought it, or if its beginning lies in
    /// the future because the clock has been set back.
    /// </summary>
    private long BeganAt(int player, int package) =>
        services.Rations.LastOf(player, RationOf(package)) is var began && began <= services.Clock.Seconds ? began : 0;

    private OfferData Make(int player, int package) => new()
    {
        TitleLangKey = "OFFER_EVENING",
        SubTitleLangKey = "OFFER_EVENING_TEXT",
        ImageUrl = package is DealPackages.MONEY or DealPackages.SMALL_MONEY ? "art/deals/money" : "art/deals/evening",
        Duration = SECONDS,
        DurationStartTime = BeganAt(player, package),
        Package = DealPackages.All.Single(one => one.PackageId == package),
        ShopTab = [package is DealPackages.MONEY or DealPackages.SMALL_MONEY ? OfferData.MONEY_TAB : OfferData.CHIPS_TAB],
    };
}
