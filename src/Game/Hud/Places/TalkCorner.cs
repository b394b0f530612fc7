using Quillfern.Engine;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// Over the talk of a table letters, notes of missions and words to say have the same room. What comes by itself waits until it is free, and
/// gives way to what the player opens there. In the lobby letters are brought to where Mr Halvestra speaks.
/// </summary>
internal static class TalkCorner
{
    private static Node? m_Guest;

    /// <summary>For what can wait: also whatever is open keeps its room.</summary>
    public static bool MayCome => IsFreeFor() && PopupManager.Instance.TopInSight is null;

    public static void Occupy(Node guest) => m_Guest = guest;

    public static bool IsFreeFor(Node? guest = null) => m_Guest == guest || m_Guest is not { IsDestroyed: false, IsActiveInTree: true };
}
