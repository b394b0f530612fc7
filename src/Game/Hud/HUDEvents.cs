using Quillfern.Engine;

namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    /// <summary>What waits behind the lines of the menu has changed, or what stands on the tiles of the settings.</summary>
    public static readonly Event OnMenuChanged = new();

    /// <summary>Presses on what the player owns.</summary>
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();
}
