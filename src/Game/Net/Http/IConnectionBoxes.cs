namespace Quillfern.Game.Net.Http;

/// <summary>Shows the player problems with the connection. All texts are keys.</summary>
public interface IConnectionBoxes
{
    /// <summary>Shows a box without a button, while the game itself keeps trying. Does nothing if a box is open already.</summary>
    void ShowProblem(string messageKey);

    /// <summary>Closes the box of <see cref="ShowProblem"/>. An offer to restart stays open, since a command was given up.</summary>
    void HideProblem();

    /// <summary>Closes all boxes, because the server can be reached again. Restarts the game if loading it had been given up.</summary>
    void ShowReconnected();

    /// <summary>Shows a box whose only button restarts the game.</summary>
    void ShowRestart(string messageKey);

    /// <summary>Closes all boxes, because the game restarts.</summary>
    void Clear();

    void ShowReconnecting();
    void HideReconnecting();
}
