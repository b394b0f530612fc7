namespace Quillfern.Game.Hud;

/// <summary>Presses on what the player owns.</summary>
public static class HUDEvents
{
    public static Action? OnChipsHUDButtonClicked;
    public static Action? OnHalvestraMoneyHUDButtonClicked;
}
