using Quillfern.Protocol.Offers;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Promotions;

/// <summary>Half as many chips on top for a player who has hardly any left, once a day and for two hours.</summary>
internal sealed class EveningOffer(Services services)
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        "CREATE TABLE evening_offer (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL, began_at INTEGER NOT NULL, is_sold INTEGER NOT NULL) STRICT",
        $"INSERT INTO ration (account, what, last) SELECT account, '{BEGUN}', began_at FROM evening_offer WHERE is_sold = 0",
        .. Rations.TakeOver(OFFER, "day"),
    ];

    private const string OFFER = "evening_offer", BEGUN = "evening_offer_begun";

    private const long LIGHT = 10_000, SECONDS = 2 * 60 * 60;

    /// <summary>The one that he has, or a new one when it is time for that.</summary>
    public OfferData? Check(Account player)
    {
        if (IsOpen(player.Id, 0)) return Make(BeganAt(player.Id));
        if (player.Chips + services.Floor.Store.ChipsOf(player.Id) >= LIGHT || !services.Rations.TryTake(player.Id, OFFER)) return null;
        services.Rations.Note(player.Id, BEGUN, services.Clock.Seconds);
        return Make(BeganAt(player.Id));
    }

    /// <param name="lenience">So many seconds longer.</param>
    public bool IsOpen(int player, long lenience) => BeganAt(player) is > 0 and var began && services.Clock.Seconds < began + SECONDS + lenience;

    public void End(int player) => services.Rations.Note(player, BEGUN, 0);

    /// <summary>0 when there is none, or he has bought it, or it was made by a clock that ran ahead.</summary>
    private long BeganAt(int player) => services.Rations.LastOf(player, BEGUN) is var began && began <= services.Clock.Seconds ? began : 0;

    private static OfferData Make(long begin) => new()
    {
        TitleLangKey = "OFFER_EVENING",
        SubTitleLangKey = "OFFER_EVENING_TEXT",
        ImageUrl = "art/deals/evening",
        Duration = SECONDS,
        DurationStartTime = begin,
        PackageId = DealPackages.EVENING,
    };
}
