using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;

namespace Quillfern.Game.Tower;

public sealed class TowerFeature : Feature
{
    public override void Begin()
    {
        _ = TowerManager.Instance;
        SideGame.All["tower"] = new(Text.Key("TOWER"), "tower/card_lit", static () => _ = TowerPopup.Open())
        {
            IsAvailable = static () => TowerManager.IsAvailable,
            Level = static () => TowerManager.Instance.Configuration?.MinimumRequiredLevel ?? 0,
        };
    }

    public override IReadOnlyList<Exhibit> Exhibits => TowerExhibits.All;
}
