using Quillfern.Protocol.Offers;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Promotions;

/// <summary>Half as many chips on top for a player who has hardly any left, once a day and for two hours.</summary>
internal sealed class EveningOffer(Services services)
{
    public const string STORAGE = "CREATE TABLE evening_offer (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL, began_at INTEGER NOT NULL, is_sold INTEGER NOT NULL) STRICT";

    private const long LIGHT = 10_000, SECONDS = 2 * 60 * 60;

    /// <summary>The one that he has, or a new one when it is time for that.</summary>
    public OfferData? Check(Account player)
    {
        if (IsOpen(player.Id, 0)) return Make(BeganAt(player.Id));
        var (today, now) = (services.Days.Today(player.Id), services.Clock.Seconds);
        if (player.Chips + services.Floor.Store.ChipsOf(player.Id) >= LIGHT || services.Database.Number($"SELECT day FROM evening_offer WHERE account = {player.Id}") >= today) return null;
        services.Database.Execute($"INSERT OR REPLACE INTO evening_offer (account, day, began_at, is_sold) VALUES ({player.Id}, {today}, {now}, 0)");
        return Make(now);
    }

    /// <param name="lenience">So many seconds longer.</param>
    public bool IsOpen(int player, long lenience) => BeganAt(player) is > 0 and var began && services.Clock.Seconds < began + SECONDS + lenience;

    public void End(int player) => services.Database.Execute($"UPDATE evening_offer SET is_sold = 1 WHERE account = {player}");

    /// <summary>0 when there is none, or he has bought it, or it was made by a clock that ran ahead.</summary>
    private long BeganAt(int player) =>
        services.Database.Number($"SELECT began_at FROM evening_offer WHERE account = {player} AND is_sold = 0 AND began_at <= {services.Clock.Seconds}");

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
