using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

public sealed class LeaguesFeature : Feature
{
    public override void Begin()
    {
        _ = LeagueManager.Instance;
        _ = LeaguePerks.Instance;
        _ = LeagueAnnouncer.Instance;
        _ = LeagueChallenge.Instance;
        ServerNotices.Instance.Kinds[LeagueNotices.CHEST_KEPT] = KeptChests.Tell;
        Ways.Add("show_league", static () => PopupManager.Instance.Show<LeaguePopup>(), static () => LeagueManager.Instance.LeaguesAvailable);
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new LeagueHUDButton { Place = HudPlace.League }];
    public override IReadOnlyList<Exhibit> Exhibits => LeagueExhibits.All;
}
