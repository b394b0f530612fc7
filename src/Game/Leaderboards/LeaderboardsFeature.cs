using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leaderboards.Trophies;
using Quillfern.Game.Profiles;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leaderboards;

/// <summary>Leaderboards of players and clubs, and the trophies that the best of them win.</summary>
public sealed class LeaderboardsFeature : Feature
{
    public override void Begin()
    {
        _ = LeaderboardManager.Instance;
        _ = TrophyManager.Instance;
    }

    public override IEnumerable<HamburgerEntry> InMenu =>
        [new("icons/podium", Text.Key("LEADERBOARDS"), static () => PopupManager.Instance.Show(new LeaderboardToSee()))];

    public override IEnumerable<Node> BelowStatistics(PlayerProfile player) => [new TrophyCase(player.Trophies, ProfilePages.WIDTH)];

    public override IReadOnlyList<Exhibit> Exhibits => LeaderboardExhibits.All;
}
