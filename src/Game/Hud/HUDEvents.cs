using Quillfern.Engine;

namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    /// <summary>Presses on what the player owns.</summary>
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();
}
