using Quillfern.Engine;

namespace Quillfern.GameBase.Hud;

public static class HUDEvents
{
    public static readonly Event OnChipsHUDButtonClicked = new();
    public static readonly Event OnHalvestraMoneyHUDButtonClicked = new();

    /// <summary>
    /// Raised when a player's face is pressed, with the player's id and that of the table where they sit. The table's id is empty if the face
    /// isn't at a table, but in the lobby or on a leaderboard.
    /// </summary>
    public static readonly Event<long, string> OnFacePressed = new();

    /// <summary>
    /// Raised when the purse has appeared or disappeared. The value says whether it covers what is usually shown in its place. The same
    /// value may come several times, for listeners that have missed it before.
    /// </summary>
    public static readonly Event<bool> OnPurseCovers = new();
}
