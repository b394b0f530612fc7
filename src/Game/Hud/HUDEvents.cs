using Quillfern.Engine;

namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();

    /// <summary>
    /// Raised with true when the purse appears where something else is usually shown, and with false when that place is free again.
    /// </summary>
    public static readonly Event<bool> OnPurseCovers = new();
}
