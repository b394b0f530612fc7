using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Tables;

/// <summary>Events about all open tables.</summary>
public static class GamesControllerEvents
{
    public static readonly Event<BaseGame> OnGameStarted = new();

    /// <summary>Raised when a table comes onto the screen.</summary>
    public static readonly Event<BaseGame> OnGameActivated = new();

    /// <summary>
    /// Raised when a button in a popup has led the player to a table: to a new seat, or back to their own. Not raised for a table that comes
    /// by itself, for example after a lost connection.
    /// </summary>
    public static readonly Event OnLedToTable = new();
    public static readonly Event<BaseGame> OnGameRemoved = new();

    /// <summary>
    /// Raised when it has become certain where the chips from a left table are. Either the server has confirmed that the player has left,
    /// or the player has rejoined the table.
    /// </summary>
    public static readonly Event OnLeftForGood = new();

    /// <summary>
    /// Raised before <see cref="OnLeftForGood"/> if the server has learnt only after a table's end that the player has left. If the server has to
    /// be asked for the balance, the handler calls <see cref="GamesController.AwaitChips"/>.
    /// </summary>
    public static readonly Event OnLeaveReported = new();

    /// <summary>
    /// Raised when no table is open or being joined, for example because the last one has closed or a join has failed. The player then
    /// returns to the lobby.
    /// </summary>
    public static readonly Event OnAllGameSessionsEnded = new();

    /// <summary>Raised with true when the game begins to join tables, and with false when all joins have ended.</summary>
    public static readonly Event<bool> OnLoading = new();

    /// <summary>Raised with a title and a message when a join fails or isn't allowed, unless another message already says so.</summary>
    public static readonly Event<Text, Text> OnJoinRefused = new();

    /// <summary>Raised when a table's server refuses or removes the player.</summary>
    public static readonly Event<ErrorMessageObject, BaseGame> OnTableError = new();

    /// <summary>
    /// Raised with a text key when the player should read briefly what has happened at a table, because a popup would cover their cards at
    /// another one.
    /// </summary>
    public static readonly Event<BaseGame, string> OnTableNews = new();

    /// <summary>
    /// Raised when a table can't be reached. The handler has to call the action when the player has read the message about it.
    /// </summary>
    public static readonly Event<Action> OnConnectionFailed = new();
}
