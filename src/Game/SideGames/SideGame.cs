using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.SideGames;

/// <summary>A small game that is played beside the tables. The feature that brings it adds it to <see cref="All"/> when it begins.</summary>
public sealed record SideGame(Text Name, string Picture, Action Open)
{
    public static Dictionary<string, SideGame> All { get; } = [];

    /// <summary>The player has it at all.</summary>
    public Func<bool> IsAvailable { get; init; } = static () => true;

    /// <summary>From this level on the game can be played.</summary>
    public Func<int> Level { get; init; } = static () => 0;

    /// <summary>In which the game's name is written when it opens.</summary>
    public string Colour { get; init; } = "#00B4FF";

    /// <summary>The player has it, and has come far enough.</summary>
    public bool IsOpen => IsAvailable() && UserManager.Instance.Information.Level >= Level();

    /// <summary>Null where the player doesn't have it.</summary>
    public Destination? AsDestination => !IsAvailable() ? null : new(Open, IsOpen ? (Text?)null : Text.Key("OPENS_AT_LEVEL_X", ("LEVEL", $"{Level()}")));

    /// <summary>The player hasn't looked at it yet.</summary>
    public Func<bool> IsUnknown { get; init; } = static () => false;

    /// <summary>The game has opened, and the player doesn't know it.</summary>
    public bool IsNew => IsOpen && IsUnknown();

    /// <summary>The name by which players are led there.</summary>
    public string Destination { get; init; } = "";

    /// <summary>How far the game is when it goes on by itself; empty when it doesn't.</summary>
    public Func<Text> Progress { get; init; } = static () => default;

    /// <summary>What is to be had there for nothing; empty for nothing.</summary>
    public Func<Text> News { get; init; } = static () => default;
}
