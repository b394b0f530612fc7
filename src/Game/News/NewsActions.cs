using Quillfern.Engine.Ui;
using Quillfern.Game.Coupons;
using Quillfern.Game.Items;
using Quillfern.Game.Wheels;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

/// <summary>Finds out what the button of a news article opens.</summary>
internal static class NewsActions
{
    /// <summary>Whether there is a button below the article.</summary>
    public static bool HasButton(Announcement news) => news.Action is not ("" or Announcement.NO_ACTION);

    /// <summary>
    /// Returns what the article's button does. If its destination doesn't exist for this player now, they are told so. If the game doesn't
    /// know the destination, the button only closes the article.
    /// </summary>
    public static Destination WayOf(Announcement news, Action close)
    {
        if (Find(news) is { } way)
            return way with
            {
                Go = () =>
                {
                    close();
                    // From the board and the calendar, the player returns to the lobby, and not to the letter box where they found the article.
                    if (news.Action == MissionGroupType.Boardwalk.Destination || news.Action == "show_event_calendar")
                        PopupManager.Instance.HideAllPopups(closeAll: false);
                    way.Go();
                },
            };
        return new(Destinations.Knows(news.Action)
            ? static () => PopupManager.Instance.ShowMessage(Text.Key("UNAVAILABLE"), Text.Key("NEWS_UNAVAILABLE")) : close);
    }

    private static Destination? Find(Announcement news) => news.Action switch
    {
        Announcement.PLAY_NOW => ToTables(news.Extras.TemplateIds),
        Announcement.SPINNING_WHEEL => WheelOf(news) is { } wheel ? new(() => PopupManager.Instance.Show(wheel)) : null,
        Announcement.COUPON when news.Extras.CouponCode is { Length: > 0 } code && Destinations.To(news.Action) is { } way =>
            way with { Go = () => CouponManager.Instance.Open(code) },
        _ => Destinations.To(news.Action),
    };

    /// <summary>
    /// Returns a destination that leads to the table that suits the player best. If the article names tables, only these are considered;
    /// otherwise all cash tables.
    /// </summary>
    private static Destination? ToTables(IReadOnlyList<int> templates)
    {
        if (templates.Count == 0) return Destinations.To(MissionGroupType.CashGame.Destination);
        var games = TournamentManager.Instance.Tournaments.Where(table => templates.Contains(table.Template.WorldTemplateId))
            .ToLookup(static table => table.Type);
        return MissionGroupType.All.Where(game => games.Contains(Tournament.Convert(game.Saloon)))
            .Select(game => Destinations.To(game.Destination, [.. games[Tournament.Convert(game.Saloon)]])).FirstOrDefault(static way => way is not null);
    }

    /// <summary>
    /// Returns the wheel that the article is about. Null if the game has no token with which players can spin that wheel.
    /// </summary>
    private static SpinningWheelItem? WheelOf(Announcement news) =>
        ItemManager.Instance.ItemList.FirstOrDefault(token =>
            token.Type == ItemTypes.SPIN_TOKEN && token.SpinningWheelConfigId == news.Extras.SpinningWheel) is { } token
            ? SpinningWheelManager.Instance.GetSpinningWheelItem(token)
            : null;
}
