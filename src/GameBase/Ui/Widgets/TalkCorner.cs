using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// The corner above a table's chat buttons. Letters, notes about missions and chat phrases usually appear there, one at a time. What
/// appears by itself waits until the corner is free, and closes when the player opens something there. In the lobby this is the corner
/// where Mr Halvestra speaks and letters are delivered.
/// </summary>
public static class TalkCorner
{
    private static Node? m_Guest;

    /// <summary>The balloon with Mr Halvestra's words in the lobby. Null before the first lobby.</summary>
    public static TipBalloon? Speech { private get; set; }

    /// <summary>
    /// Whether the player can read words of Mr Halvestra that a letter in this corner would cover. False while a window is open: his words
    /// then wait, and letters appear beside the window.
    /// </summary>
    public static bool IsHostSpeaking => Speech is { IsAnimating: true } && PopupManager.Instance.TopInSight is null;

    /// <summary>Whether a message that isn't urgent may appear in the corner now: the corner is free, and no popup is open.</summary>
    public static bool MayCome => IsFreeFor() && PopupManager.Instance.TopInSight is null;

    public static void Occupy(Node guest) => m_Guest = guest;

    public static bool IsFreeFor(Node? guest = null) => m_Guest == guest || m_Guest is not { IsDestroyed: false, IsActiveInTree: true };
}
