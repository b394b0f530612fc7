using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;

namespace Quillfern.Game.SideGames;

/// <summary>
/// A small game that can be played beside the tables. When the game's feature begins, it adds the game to <see cref="All"/>.
/// </summary>
public sealed record SideGame(Text Name, string Picture, Action Open)
{
    public static Dictionary<string, SideGame> All { get; } = [];

    /// <summary>Returns whether the game exists for this player, whatever their level.</summary>
    public Func<bool> IsAvailable { get; init; } = static () => true;

    /// <summary>Returns the level from which on the game can be played.</summary>
    public Func<int> Level { get; init; } = static () => 0;

    /// <summary>The colour of the game's name in the message that it has been unlocked.</summary>
    public string Colour { get; init; } = "#00B4FF";

    /// <summary>Whether the game exists for the player and the player has reached its level.</summary>
    public bool IsOpen => IsAvailable() && UserManager.Instance.Information.Level >= Level();

    /// <summary>The game as a destination for buttons. Null if the game doesn't exist for this player.</summary>
    public Destination? AsDestination => !IsAvailable() ? null : new(Open, IsOpen ? (Text?)null : Text.Key("LEVEL_X_REQUIRED", ("LEVEL", $"{Level()}")));

    /// <summary>Returns whether the player has never looked at the game.</summary>
    public Func<bool> IsUnknown { get; init; } = static () => false;

    /// <summary>Whether the game has been unlocked but the player hasn't looked at it yet.</summary>
    public bool IsNew => IsOpen && IsUnknown();

    /// <summary>The game's name in <see cref="Destinations"/>.</summary>
    public string Destination { get; init; } = "";

    /// <summary>
    /// Returns the state of a game that continues without the player, such as the number of rolls that are left. Empty if no such game is
    /// running.
    /// </summary>
    public Func<Text> Progress { get; init; } = static () => default;

    /// <summary>Returns what the player can get for free in this game. Empty if there is nothing.</summary>
    public Func<Text> News { get; init; } = static () => default;
}
