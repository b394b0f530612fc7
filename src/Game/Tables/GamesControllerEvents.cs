using Quillfern.Game.Net.Http;

namespace Quillfern.Game.Tables;

/// <summary>What happens to the open tables as a whole.</summary>
public static class GamesControllerEvents
{
    public static Action<BaseGame>? OnGameStarted;

    /// <summary>Another table is on the screen.</summary>
    public static Action<BaseGame>? OnGameActivated;
    public static Action<BaseGame>? OnGameRemoved;

    /// <summary>No table is open any more: back to the lobby.</summary>
    public static Action? OnAllGameSessionsEnded;

    /// <summary>Something is being loaded, or that has ended.</summary>
    public static Action<bool>? OnLoading;

    /// <summary>A join that the game refuses by itself, by the keys of title and message.</summary>
    public static Action<string, string>? OnJoinRefused;

    /// <summary>A table's server refuses or removes the player.</summary>
    public static Action<ErrorMessageObject, BaseGame>? OnTableError;

    /// <summary>A table can't be reached. Call the action when the player has read it.</summary>
    public static Action<Action>? OnConnectionFailed;
}
