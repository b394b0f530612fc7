using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Leagues.Challenge;

namespace Quillfern.Game.Leagues;

public sealed class LeagueFeature : Feature
{
    public override void Begin()
    {
        _ = LeagueManager.Instance;
        _ = LeaguePerks.Instance;
        _ = LeagueAnnouncer.Instance;
        _ = LeagueChallenge.Instance;
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new LeagueHUDButton { Place = HudPlace.League }];
    public override IReadOnlyList<Exhibit> Exhibits => LeagueExhibits.All;
}
