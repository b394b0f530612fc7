using Quillfern.Engine;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// The corner above a table's chat buttons, which letters, notes about missions and chat phrases share. What appears unasked waits until
/// the corner is free, and makes way for what the player opens there. In the lobby it is the corner where Mr Halvestra speaks and letters
/// are delivered.
/// </summary>
internal static class TalkCorner
{
    private static Node? m_Guest;

    /// <summary>Whether something that can wait may appear: the corner is free, and no popup is open.</summary>
    public static bool MayCome => IsFreeFor() && PopupManager.Instance.TopInSight is null;

    public static void Occupy(Node guest) => m_Guest = guest;

    public static bool IsFreeFor(Node? guest = null) => m_Guest == guest || m_Guest is not { IsDestroyed: false, IsActiveInTree: true };
}
