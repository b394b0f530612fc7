namespace Quillfern.Game.Net.Http;

/// <summary>What the player is told about the line. Texts are keys.</summary>
public interface IConnectionBoxes
{
    /// <summary>A box without button, while the game tries by itself. A second one changes nothing.</summary>
    void ShowProblem(string messageKey);
    void HideProblem();

    /// <summary>A box whose one button restarts the game.</summary>
    void ShowRestart(string messageKey);

    void ShowReconnecting();
    void HideReconnecting();
}
