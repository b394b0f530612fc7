using Quillfern.Engine;

namespace Quillfern.Game.Hud;

public static class HUDEvents
{
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();

    /// <summary>
    /// Raised when the purse has appeared or disappeared. The value says whether it covers what is usually shown in its place. The same
    /// value may come several times, for listeners that have missed it before.
    /// </summary>
    public static readonly Event<bool> OnPurseCovers = new();
}
