using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

public static class NewsExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("AnnouncementPopup", Build,
            new ExhibitState("Picture", static node => Popups(node).Show(new Paper())),
            new ExhibitState("Words", static node => Popups(node).Show(new Paper(AnnouncementManager.Instance.Announcements[1]))),
            new ExhibitState("Coupon", static node => Popups(node).Show(new Paper(AnnouncementManager.Instance.Announcements[2]))),
            new ExhibitState("Place", static node => Popups(node).Show(new Paper(AnnouncementManager.Instance.Announcements[3])))),
        new("PriorityAnnouncementPopup", Build,
            new ExhibitState("Article", static node => Popups(node).Show(new Poster(AnnouncementManager.Instance.Announcements[^1]))),
            new ExhibitState("Words", static node => Popups(node).Show(new Poster(AnnouncementManager.Instance.Announcements[1]))),
            new ExhibitState("Coupon", static node => Popups(node).Show(new Poster(AnnouncementManager.Instance.Announcements[2]))),
            new ExhibitState("Poster", static node =>
            {
                var news = Of(0, "NEWS_WELCOME", "");
                news.Poster = "art/scenes/village";
                Popups(node).Show(new Poster(news));
            }),
            new ExhibitState("Too early", static node =>
            {
                Destinations.Add(MissionGroupType.CashGame.Destination, static () =>
                    new Destination(static () => { }, Text.Key("LEVEL_X_REQUIRED", ("LEVEL", "4"))));
                Popups(node).Show(new Poster(Of(0, "NEWS_ROYAL", "art/deals/evening")));
            })),
    ];

    private static Node Build()
    {
        Destinations.Add(MissionGroupType.CashGame.Destination, static () => { });
        AnnouncementManager.Instance.Apply([Of(0, "NEWS_WELCOME", "art/scenes/village"), Of(1, "NEWS_HOUSE_RULES", ""),
            Of(2, "NEWS_COUPON", "", "FERN-LEAF"), Of(3, "NEWS_WHEEL", "art/scenes/fair"), Of(4, "NEWS_HUNT", "art/hunt/land_pink")]);
        return new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } };
    }

    private static Announcement Of(int days, string key, string picture, string coupon = "") => new()
    {
        Id = days,
        StartTime = TimeManager.Instance.GetLongServerTimeSeconds() - days * TimeManager.TIME_ONE_DAY_IN_SECONDS,
        EndTime = long.MaxValue,
        Headline = key,
        Title = key + "_TITLE",
        Body = key + "_BODY",
        Image = picture,
        Action = coupon.Length > 0 ? Announcement.COUPON : picture.Length > 0 ? Announcement.PLAY_NOW : "",
        ActionText = picture.Length + coupon.Length > 0 ? key + "_ACTION" : "",
        Extras = new() { CouponCode = coupon },
    };

    private static PopupLayer Popups(Node node) => (PopupLayer)node.Children[1];
}
