using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Ui;

namespace Quillfern.Game.News;

public sealed class NewsFeature : Feature
{
    public override void Begin() => _ = AnnouncementManager.Instance;

    public override IEnumerable<HamburgerEntry> InMenu => AnnouncementManager.Instance.Announcements.Count == 0
        ? []
        : [new("icons/megaphone", Text.Key("NEWS"), static () => PopupManager.Instance.Show(new Paper()), Unread)];

    public override IReadOnlyList<Exhibit> Exhibits => NewsExhibits.All;

    private static string Unread() => AnnouncementManager.Instance.UnreadAnnouncements is > 0 and var unread ? $"{unread}" : "";
}
