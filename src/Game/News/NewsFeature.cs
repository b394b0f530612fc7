using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.News;

/// <summary>The village's evening paper, with the same announcements for all players.</summary>
public sealed class NewsFeature : Feature
{
    public override void Begin() => _ = AnnouncementManager.Instance;

    public override IEnumerable<HamburgerEntry> InMenu =>
    [
        new("icons/megaphone", Text.Key("NEWS"), static () => PopupManager.Instance.Show(new Paper()), Unread)
        { IsThere = static () => AnnouncementManager.Instance.Announcements.Count > 0, Follows = [AnnouncementManager.Instance.Changed] },
    ];

    public override IReadOnlyList<Exhibit> Exhibits => NewsExhibits.All;

    private static string Unread() => AnnouncementManager.Instance.UnreadAnnouncements > 0 ? "!" : "";
}
