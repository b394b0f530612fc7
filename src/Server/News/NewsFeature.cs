using Quillfern.Protocol.News;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;

namespace Quillfern.Server.News;

/// <summary>The village's evening paper.</summary>
public sealed class NewsFeature(Services services) : Feature
{
    private const long DAY = 24 * 60 * 60;
    private const int DAYS_SHOWN = 30;

    public override string Name => "news";

    /// <summary>What there may be to tell a player, each null when there is nothing. Features add one for each event of theirs.</summary>
    public List<Func<Account, Announcement?>> Articles { get; } =
    [
        static player => FirstDays(player, 1, 0, "WELCOME", "PLAY_NOW", "art/scenes/village"),
        static player => FirstDays(player, 2, 1, "NEIGHBOURS", "show_friends", "art/scenes/garden"),
        static player => FirstDays(player, 3, 3, "HOUSE_RULES", "", ""),
    ];

    public override void AddTo(Commands commands) => commands.On<GetAnnouncements, AnnouncementsTold>((call, _) => new() { Announcements = Of(call.Player) });

    private List<Announcement> Of(Account player)
    {
        var now = services.Clock.Seconds;
        return [.. Articles.Select(article => article(player)).OfType<Announcement>().Where(news => news.StartTime <= now && now < news.EndTime)];
    }

    /// <summary>What newcomers are told one after the other.</summary>
    private static Announcement FirstDays(Account player, int id, int day, string key, string action, string picture) => new()
    {
        Id = id,
        StartTime = player.CreatedAt + day * DAY,
        EndTime = player.CreatedAt + (day + DAYS_SHOWN) * DAY,
        Headline = "NEWS_" + key,
        Title = "NEWS_" + key + "_TITLE",
        Body = "NEWS_" + key + "_BODY",
        Image = picture,
        HasPriority = day == 0,
        Action = action,
        ActionText = action.Length > 0 ? "NEWS_" + key + "_ACTION" : "",
    };
}
