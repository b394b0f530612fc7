using Quillfern.Engine;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// Over the talk of a table letters, notes of missions and words to say have the same room. What comes by itself waits until it is free, and
/// gives way to what the player opens there.
/// </summary>
internal static class TalkCorner
{
    private static Node? m_Guest;

    public static void Take(Node guest) => m_Guest = guest;

    public static bool IsFreeFor(Node? guest = null) => m_Guest == guest || m_Guest is not { IsDestroyed: false, IsActiveInTree: true };
}
