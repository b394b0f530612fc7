namespace Quillfern.Game.Net.Http;

/// <summary>What the player is told about the line. Texts are keys.</summary>
public interface IConnectionBoxes
{
    /// <summary>A box without button, while the game tries by itself. A second one changes nothing.</summary>
    void ShowProblem(string messageKey);

    /// <summary>The game has no need to try any more. An offer to restart stays: what was given up is still missing.</summary>
    void HideProblem();

    /// <summary>The line was down and is back: whatever was said of it is over.</summary>
    void WelcomeLine();

    /// <summary>A box whose one button restarts the game.</summary>
    void ShowRestart(string messageKey);

    /// <summary>The game begins anew, and nothing of this holds any more.</summary>
    void Clear();

    void ShowReconnecting();
    void HideReconnecting();
}
