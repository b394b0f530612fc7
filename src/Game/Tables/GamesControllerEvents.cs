using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Http;

namespace Quillfern.Game.Tables;

/// <summary>What happens to the open tables as a whole.</summary>
public static class GamesControllerEvents
{
    public static readonly Event<BaseGame> OnGameStarted = new();

    /// <summary>Another table is on the screen.</summary>
    public static readonly Event<BaseGame> OnGameActivated = new();
    public static readonly Event<BaseGame> OnGameRemoved = new();

    /// <summary>Leaving the tables now costs the player something else than before, or they would take home another amount.</summary>
    public static readonly Event OnLeavingCostChanged = new();

    /// <summary>The server knows that the player has left a table, and all that he has brought home is in his purse.</summary>
    public static readonly Event OnLeftForGood = new();

    /// <summary>No table is open any more: back to the lobby.</summary>
    public static readonly Event OnAllGameSessionsEnded = new();

    /// <summary>Something is being loaded, or that has ended.</summary>
    public static readonly Event<bool> OnLoading = new();

    /// <summary>A join that the game refuses by itself, with title and message.</summary>
    public static readonly Event<Text, Text> OnJoinRefused = new();

    /// <summary>A table's server refuses or removes the player.</summary>
    public static readonly Event<ErrorMessageObject, BaseGame> OnTableError = new();

    /// <summary>A table can't be reached. Call the action when the player has read it.</summary>
    public static readonly Event<Action> OnConnectionFailed = new();
}
