using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Leagues;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

public sealed class NewsFeature : Feature
{
    public override void Begin()
    {
        var actions = AnnouncementManager.Instance.Actions;
        actions["PLAY_NOW"] = Play;
        actions["show_friends"] = static _ => PopupManager.Instance.Show(new FriendList());
        actions["show_league"] = static _ => PopupManager.Instance.Show<LeaguePopup>();
    }

    public override IEnumerable<HamburgerEntry> InMenu => AnnouncementManager.Instance.Announcements.Count == 0
        ? []
        : [new("icons/megaphone", Text.Key("NEWS"), static () => PopupManager.Instance.Show(new Paper()), static () => AnnouncementManager.Instance.UnreadAnnouncements is > 0 and var unread ? $"{unread}" : "")];

    public override IReadOnlyList<Exhibit> Exhibits => NewsExhibits.All;

    /// <summary>At the table that suits him best, of those that are named or of all.</summary>
    private static void Play(Announcement news)
    {
        var tables = TournamentManager.Instance.GetCurrentActiveTournamentsByType(TournamentType.CashGame);
        if (news.Extras.TemplateIds.Count > 0) tables = tables.Where(table => news.Extras.TemplateIds.Contains(table.Template.WorldTemplateId));
        PopupManager.Instance.Show(new CashGameChoice(TournamentManager.Instance.GetRecommendedCashGameTournament(tables)));
    }
}
