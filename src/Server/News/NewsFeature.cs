using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;
using Quillfern.Server.Accounts;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;
using Quillfern.Server.Coupons;
using Quillfern.Server.Http;
using Quillfern.Server.Missions;
using Quillfern.Server.Wheels;

namespace Quillfern.Server.News;

/// <summary>The village's evening paper: announcements for newcomers and about events.</summary>
public sealed class NewsFeature(Services services) : Feature
{
    /// <summary>How long newcomers can read an article. While it is unread, a letter reminds them of it after each log-in.</summary>
    private const int DAYS_SHOWN = 4;

    /// <summary>How long the article with the first coupon is there, since nothing else tells players about this coupon.</summary>
    private const int DAYS_FOR_COUPON = 30;

    private const int EVENT_IDS = 1_000_000;

    /// <summary>
    /// The names of rations. A poster is an article that opens by itself. Each player's first paper of a day decides whether an event has one
    /// that day, and each kind of event has only one for each player.
    /// </summary>
    private const string PAPER = "paper", POSTER = "poster_";

    /// <summary>The ration of one new article a day. With a headline behind it, the ration of the article that has last appeared under it.</summary>
    private const string ARTICLE = "article_";

    /// <summary>The ration of a whole paper. Earlier versions let all articles appear at once, and players keep those that they had.</summary>
    private const string WHOLE_PAPER = "whole_paper";

    /// <summary>The headline of the article about a weekend on which the bank counts double.</summary>
    private const string VAULT = "NEWS_VAULT";

    public override string Name => "news";

    /// <summary>
    /// The first version had no posters about events. Its players have met every kind of event after two weeks, so they get none of these
    /// posters. Later versions let all articles appear at once, until <see cref="ARTICLE"/> came.
    /// </summary>
    public override IReadOnlyList<string> Storage =>
    [
        """
        INSERT OR IGNORE INTO ration (account, what, last) SELECT account.id, poster.column1, 1 FROM account, (VALUES
            ('poster_NEWS_HUNT'), ('poster_NEWS_PARTY'), ('poster_NEWS_ALL_IN'), ('poster_NEWS_VILLAGE_PARTY'), ('poster_NEWS_ROYAL')) AS poster
        WHERE account.created_at < unixepoch() - 14 * 86400
        """,
        $"""
        INSERT INTO ration (account, what, last) SELECT id, '{WHOLE_PAPER}', day FROM account
        WHERE day > 0 AND NOT EXISTS (SELECT 1 FROM ration WHERE account = id AND what = '{ARTICLE}')
        """,
    ];

    /// <summary>The text, button and picture for each kind of event.</summary>
    private static readonly (string Kind, string Key, string Way, string Picture)[] m_Events =
    [
        (GameEventKinds.MANSION_HUNT, "HUNT", Announcement.HUNT, "art/hunt/land_pink"),
        (GameEventKinds.VAULT_MULTIPLIER, "VAULT", Announcement.VAULT, "art/news/vault"),
        (GameEventKinds.ROLLING_PARTY, "PARTY", MissionGroupType.Boardwalk.Destination, "art/scenes/fair"),
        (GameEventKinds.ALL_IN_OR_FOLD, "ALL_IN", Announcement.PLAY_NOW, "art/deals/evening"),
        (GameEventKinds.POKER_PARTY, "VILLAGE_PARTY", Announcement.PLAY_NOW, "art/scenes/village"),
        (GameEventKinds.ROYAL_POKER, "ROYAL", Announcement.PLAY_NOW, "art/deals/evening"),
        (GameEventKinds.DICE_SALE, "DICE_SALE", Announcement.DELUXE_DICE, "art/deals/board"),
    ];

    /// <summary>
    /// Places that the paper shows to newcomers, each on a different day. Players below the level read about a place later.
    /// </summary>
    private static readonly (int Day, int Id, int Level, string Key, string Way, string Picture)[] m_Places =
    [
        (3, 10, 2, "TRAIN", Announcement.GIFT_TRAIN, "art/news/train"),
        (4, 11, 3, "TOWER", Announcement.TOWER, "art/news/tower"),
        (5, 12, 3, "WHEEL", Announcement.SPINNING_WHEEL, "art/scenes/fair"),
        (6, 13, 5, "FAIR", Announcement.FAIR, "art/people/road_to_fair"),
    ];

    /// <summary>
    /// The headlines of articles that have posters: about the first coupon, and about events. The bank's weekend has a message of the merchant's
    /// instead.
    /// </summary>
    private static readonly string[] m_Posters = ["NEWS_COUPON", "NEWS_HUNT", "NEWS_PARTY", "NEWS_ALL_IN", "NEWS_VILLAGE_PARTY", "NEWS_ROYAL"];

    /// <summary>
    /// The kinds of events that have an article, each with the middle part of its text keys. A feature that adds articles about events to
    /// <see cref="Articles"/> adds these events here.
    /// </summary>
    public List<(string Kind, string Key)> Events { get; } = [.. m_Events.Select(static one => (one.Kind, one.Key))];

    /// <summary>Functions that return an article for a player; null if there is none now.</summary>
    public List<Func<Account, Announcement?>> Articles { get; } =
    [
        player => player.Level < Announcement.LEVEL_WITH_LETTERS
            ? FirstDays(services.Days, player, 1, 0, "WELCOME", Announcement.PLAY_NOW, "art/scenes/village") : null,
        player => FirstDays(services.Days, player, 3, 2, "HOUSE_RULES", "", ""),
        player => services.Get<CouponsFeature>()?.HasUsed(player.Id, ServerSettings.FIRST_COUPON) != true ? FirstCoupon(services, player) : null,
    ];

    public override void Begin() => services.Openings.Add(Opening.Poster, player =>
        player.Level >= Announcement.LEVEL_WITH_LETTERS && !services.Rations.IsTaken(player.Id, PAPER)
        && Current(player).Exists(news => IsNewPoster(player, news)));

    public override void AddTo(Commands commands) => commands.On<GetAnnouncements, AnnouncementsResult>((call, _) =>
    {
        var news = Of(call.Player);
        if (services.Rations.TryTake(call.PlayerId, PAPER) && news.Find(static one => one.HasPriority) is { } poster)
            services.Rations.TryTake(call.PlayerId, POSTER + poster.Headline);
        return new() { Announcements = news };
    });

    /// <summary>
    /// Returns the articles that have appeared for the player. Each brings a letter, so besides a poster only one new article appears on a day:
    /// the one whose headline the player hasn't read for the longest time. Players who don't get letters yet have all articles, and keep them when
    /// letters begin.
    /// </summary>
    private List<Announcement> Of(Account player)
    {
        var all = Current(player);
        if (PosterOf(player, all) is { } poster)
        {
            poster.HasPriority = true;
            services.Rations.TryTake(player.Id, ARTICLE + poster.Headline);
        }
        // The merchant's message has the words of this article. If the article appears on the same day, the game counts it as read, and no letter
        // repeats it later.
        if (services.Openings.IsToday(player, Opening.BankMessage)) services.Rations.TryTake(player.Id, ARTICLE + VAULT);
        if (player.Level < Announcement.LEVEL_WITH_LETTERS)
        {
            foreach (var news in all) services.Rations.TryTake(player.Id, ARTICLE + news.Headline);
            return all;
        }
        if (all.Where(news => !HasAppeared(player.Id, news)).MinBy(news => services.Rations.DayOf(player.Id, ARTICLE + news.Headline)) is { } next
            && services.Rations.TryTake(player.Id, ARTICLE)) services.Rations.TryTake(player.Id, ARTICLE + next.Headline);
        return [.. all.Where(news => HasAppeared(player.Id, news))];
    }

    private bool HasAppeared(int player, Announcement news) =>
        Math.Max(services.Rations.DayOf(player, ARTICLE + news.Headline), services.Rations.DayOf(player, WHOLE_PAPER))
            >= services.Days.Today(player) - services.Days.Since(player, news.StartTime);

    private List<Announcement> Current(Account player) =>
    [
        .. Articles.Select(article => article(player)).OfType<Announcement>().Concat(PlacesFor(player)).Concat(EventsOf(player))
            .Where(news => services.Clock.HasCome(news.StartTime) && services.Clock.Seconds < news.EndTime),
    ];

    private IEnumerable<Announcement> PlacesFor(Account player)
    {
        foreach (var (day, id, level, key, way, picture) in m_Places)
        {
            if (player.Level < level) continue;
            var article = FirstDays(services.Days, player, id, day, key, way, picture);
            article.Extras.SpinningWheel = way == Announcement.SPINNING_WHEEL ? WheelPlan.Token.Id : 0;
            yield return article;
        }
    }

    /// <summary>
    /// Returns the article that is today's poster: about the first event of its kind that the player meets. Events that begin after the
    /// player's first paper of the day have none that day, since something else may have opened by itself.
    /// </summary>
    private Announcement? PosterOf(Account player, IEnumerable<Announcement> news)
    {
        if (!services.Openings.IsToday(player, Opening.Poster)) return null;
        // After the first paper of the day, the poster is the one that was chosen for it.
        return services.Rations.IsTaken(player.Id, PAPER)
            ? news.FirstOrDefault(one => services.Rations.IsTaken(player.Id, POSTER + one.Headline))
            : news.FirstOrDefault(one => IsNewPoster(player, one));
    }

    private bool IsNewPoster(Account player, Announcement news) =>
        m_Posters.Contains(news.Headline) && services.Rations.DayOf(player.Id, POSTER + news.Headline) == 0;

    /// <summary>
    /// Returns an announcement for each event of the kinds in <see cref="m_Events"/>. If the event has a table of its own, the button leads
    /// to this table. Players who can't buy deluxe dice yet don't read about the dice sale.
    /// </summary>
    private IEnumerable<Announcement> EventsOf(Account player) =>
        from kind in m_Events.Index()
        where kind.Item.Kind != GameEventKinds.DICE_SALE || player.Level >= GiftMission.LEVEL
        from one in services.Get<CalendarFeature>()?.Events.GetValueOrDefault(kind.Item.Kind)?.Invoke(player.Id) ?? []
        select Make(
            (kind.Index + 1) * EVENT_IDS + one.GameEventID, one.StartDate, one.EndDate, kind.Item.Key, kind.Item.Way, kind.Item.Picture,
            services.Floor.Catalogue.Find(one.Replacement)?.Template);

    /// <summary>
    /// Returns an announcement for a newcomer's first days, which begins on the given day. The one for day 0 ends after 24 hours.
    /// </summary>
    private static Announcement FirstDays(PlayerDays days, Account player, int id, int day, string key, string action, string picture)
    {
        var today = days.Since(player.Id, player.CreatedAt);
        var start = day == 0 ? player.CreatedAt : days.StartOf(player.Id, days.Today(player.Id) - today + day);
        return Make(id, start, start + (day == 0 ? 1 : DAYS_SHOWN) * SecondsIn.DAY, key, action, picture);
    }

    /// <summary>Returns the announcement with the first coupon; null if the server's settings don't contain this coupon.</summary>
    private static Announcement? FirstCoupon(Services services, Account player)
    {
        if (!services.Settings.Coupons.ContainsKey(ServerSettings.FIRST_COUPON)) return null;
        var article = FirstDays(services.Days, player, 4, 1, "COUPON", Announcement.COUPON, "");
        article.EndTime = article.StartTime + DAYS_FOR_COUPON * SecondsIn.DAY;
        article.Extras.CouponCode = ServerSettings.FIRST_COUPON;
        return article;
    }

    internal static Announcement Make(long id, long start, long end, string key, string action, string picture, int? table = null) => new()
    {
        Id = id,
        StartTime = start,
        EndTime = end,
        Headline = "NEWS_" + key,
        Title = "NEWS_" + key + "_TITLE",
        Body = "NEWS_" + key + "_BODY",
        Image = picture,
        Action = action,
        ActionText = action.Length > 0 ? "NEWS_" + key + "_ACTION" : "",
        ButtonColour = action == Announcement.PLAY_NOW ? "Green" : "",
        Extras = new() { TemplateIds = table is { } template ? [template] : [] },
    };
}
