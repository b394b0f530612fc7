using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.Boardwalk;

public sealed class BoardwalkFeature : Feature
{
    public override void Begin() => _ = BoardwalkManager.Instance;

    public override IEnumerable<BaseHUDButton> InLobby => [new BoardwalkHUDButton { Place = HudPlace.Board }];

    public override IReadOnlyList<Exhibit> Exhibits => BoardwalkExhibits.All;
}
