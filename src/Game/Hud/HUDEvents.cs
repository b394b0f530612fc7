using Quillfern.Engine;

namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();
}
