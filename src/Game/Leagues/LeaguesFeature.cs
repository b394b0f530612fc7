using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Leagues;

public sealed class LeaguesFeature : Feature
{
    public override void Begin()
    {
        _ = LeagueManager.Instance;
        _ = LeaguePerks.Instance;
        _ = LeagueAnnouncer.Instance;
        _ = LeagueChallenge.Instance;
        Ways.Add("show_league", static () => PopupManager.Instance.Show<LeaguePopup>(), static () => LeagueManager.Instance.LeaguesAvailable);
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new LeagueHUDButton { Place = HudPlace.League }];
    public override IReadOnlyList<Exhibit> Exhibits => LeagueExhibits.All;
}
