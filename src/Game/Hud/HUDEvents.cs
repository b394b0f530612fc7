namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    /// <summary>What waits behind the lines of the menu has changed.</summary>
    public static Action? OnMenuChanged;

    /// <summary>Presses on what the player owns.</summary>
    public static Action? OnChipsHUDButtonClicked;
    public static Action? OnHalvestraMoneyHUDButtonClicked;
}
