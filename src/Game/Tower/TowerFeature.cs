using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.Game.SideGames;
using Quillfern.GameBase;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Tower;

/// <summary>A small game in the tent: players climb a tower of cards, and each safe card raises what their bet is worth.</summary>
public sealed class TowerFeature : Feature
{
    public override void Begin()
    {
        _ = TowerManager.Instance;
        var game = SideGame.All["tower"] = new(Text.Key("TOWER"), "tower/card_lit", static () => _ = TowerPopup.Open())
        {
            Destination = MissionGroupType.Tower.Destination,
            IsAvailable = static () => TowerManager.IsAvailable,
            Level = static () => TowerManager.Instance.MinimumRequiredLevel,
            IsUnknown = static () => !TipManager.IsKnown(TipId.TowerIntro),
        };
        foreach (var way in (string[])[game.Destination, Announcement.TOWER]) Destinations.Add(way, () => game.AsDestination);
        MissionCollectionManager.Instance.DelayReports(
            static () => new Seconds(1),
            MissionKeywords.PLAY_TOWER, MissionKeywords.CLIMB_TOWER, MissionKeywords.WIN_CHIPS_TOWER, MissionKeywords.WIN_CHIPS_TOWER_AT);
    }

    public override IReadOnlyList<Exhibit> Exhibits => TowerExhibits.All;
}
