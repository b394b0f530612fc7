namespace Quillfern.GameBase.Net.Http;

/// <summary>Shows the player problems with the connection. The parameters are text keys.</summary>
public interface IConnectionBoxes
{
    /// <summary>Whether the player is at a table, where boxes cover the cards.</summary>
    bool IsAtTable { get; }

    /// <summary>Shows a box without a button while the game tries again. Does nothing if a box is open already.</summary>
    void ShowProblem(string messageKey);

    /// <summary>
    /// Closes the box of <see cref="ShowProblem"/>. The box of <see cref="ShowRestart"/> stays open, since only a restart can help then.
    /// </summary>
    void HideProblem();

    /// <summary>
    /// Closes the box of <see cref="ShowProblem"/> or <see cref="ShowRestart"/>, because the server can be reached again. If the game had
    /// given up loading, it is restarted.
    /// </summary>
    void ShowReconnected();

    /// <summary>Shows a box whose only button restarts the game.</summary>
    void ShowRestart(string messageKey);

    /// <summary>Closes the box of <see cref="ShowProblem"/> or <see cref="ShowRestart"/>, whichever is open.</summary>
    void Clear();

    void ShowReconnecting();
    void HideReconnecting();
}
