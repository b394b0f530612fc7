using Quillfern.Protocol.Offers;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.LocalStore;
using Quillfern.Server.Tower;

namespace Quillfern.Server.Promotions;

/// <summary>
/// A pack of chips with half as many on top, which is offered to players who have hardly any chips left: once a day, for two hours. Players
/// who can't pay for this pack with their play money are offered a smaller one.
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

    private const int PRICE = 999;
    private const long FEW_CHIPS = 10_000, SECONDS = 2 * 60 * 60;

    /// <summary>
    /// Returns the player's current offer. If there is none, returns a new offer, or null if the player can't have one now.
    /// </summary>
    public OfferData? Check(Account player)
    {
        foreach (var package in (int[])[DealPackages.EVENING, DealPackages.SMALL_EVENING])
            if (IsOpen(player.Id, package, 0)) return Make(player.Id, package);
        var chips = player.Chips + services.Floor.Store.ChipsOf(player.Id) + (services.Get<TowerFeature>()?.ChipsOf(player.Id) ?? 0);
        if (chips >= FEW_CHIPS || !services.Rations.TryTake(player.Id, OFFER)) return null;
        var affordable = services.Get<LocalStoreFeature>()?.Book.PurseOf(player.Id).Cents < PRICE ? DealPackages.SMALL_EVENING : DealPackages.EVENING;
        services.Rations.Record(player.Id, RationOf(affordable), services.Clock.Seconds);
        return Make(player.Id, affordable);
    }

    /// <param name="lenience">Seconds after its end in which the offer still counts as open.</param>
    public bool IsOpen(int player, int package, long lenience) =>
        BeganAt(player, package) is > 0 and var began && services.Clock.Seconds < began + SECONDS + lenience;

    public void End(int player, int package) => services.Rations.Record(player, RationOf(package), 0);

    private static string RationOf(int package) => package == DealPackages.EVENING ? BEGUN : SMALL_BEGUN;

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
        ImageUrl = "art/deals/evening",
        Duration = SECONDS,
        DurationStartTime = BeganAt(player, package),
        PackageId = package,
    };
}
