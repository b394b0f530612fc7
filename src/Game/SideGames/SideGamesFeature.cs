using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.SideGames;

/// <summary>The tent, with whatever games others put into it.</summary>
public sealed class SideGamesFeature : Feature
{
    public override void Begin() => _ = SideGameUnlocks.Instance;

    public override IEnumerable<BaseHUDButton> InLobby => Tent(156);
    public override IEnumerable<BaseHUDButton> AtTables => Tent(120);

    private static IEnumerable<BaseHUDButton> Tent(float width) => SideGame.All.Count > 0 ? [new SideGamesHUDButton(width) { Place = HudPlace.Tent }] : [];
}
