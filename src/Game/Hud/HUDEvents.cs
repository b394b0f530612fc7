using Quillfern.Engine;

namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    /// <summary>What waits behind the lines of the menu has changed.</summary>
    public static readonly Event OnMenuChanged = new();

    /// <summary>Presses on what the player owns.</summary>
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();
}
