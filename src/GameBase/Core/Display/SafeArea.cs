using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Core.Display;

public enum Anchor
{
    TopLeft,
    TopMiddle,
    TopRight,
    CenterLeft,
    CenterRight,
    BottomLeft,
    BottomMiddle,
    BottomRight,
    FullScreen,
}

public enum Side
{
    Left,
    Right,
    Top,
    Bottom,
}

/// <summary>
/// The part of the screen, in pixels, that notches and rounded corners leave free. On a desktop this is the whole window. Also tells how
/// far controls at an edge must be moved to be inside this part.
/// </summary>
public static class SafeArea
{
    private const double CHECK_INTERVAL = 0.1;
    private const float SMALLEST_CHANGE = 0.01f;

    private static Watch? m_Watch;

    public static readonly Event<Box> OnSafeAreaChanged = new();

    public static Box Current => Stage.Current.Screen.SafeArea;
    public static bool IsMonitoring => m_Watch is { IsDestroyed: false };
    public static bool ActiveHorizontal => Stage.Current.Screen.PixelWidth != (int)Current.Width;
    public static bool ActiveVertical => Stage.Current.Screen.PixelHeight != (int)Current.Height;
    public static bool Active => ActiveHorizontal || ActiveVertical;

    public static void StartMonitoring()
    {
        if (IsMonitoring) return;
        m_Watch = new Watch();
        Stage.Current.Kept.Add(new Node { Name = "SafeArea", With = { m_Watch } });
    }

    public static void StopMonitoring()
    {
        if (m_Watch is { IsDestroyed: false }) m_Watch.Node.Destroy();
        m_Watch = null;
    }

    public static Vector2 GetAnchorSafeArea(Anchor anchor)
    {
        var x = anchor switch
        {
            Anchor.TopLeft or Anchor.CenterLeft or Anchor.BottomLeft => Inset(Side.Left),
            Anchor.TopRight or Anchor.CenterRight or Anchor.BottomRight => -Inset(Side.Right),
            _ => 0,
        };
        var y = anchor switch
        {
            Anchor.TopLeft or Anchor.TopMiddle or Anchor.TopRight => Inset(Side.Top),
            Anchor.BottomLeft or Anchor.BottomMiddle or Anchor.BottomRight => Inset(Side.Bottom),
            _ => 0,
        };
        return new Vector2(x, y);
    }

    public static int GetSideSafeArea(Side side) => (int)Inset(side);

    private static float Inset(Side side) => side switch
    {
        Side.Left => Current.Left,
        Side.Right => Stage.Current.Screen.PixelWidth - Current.Right,
        Side.Top => Stage.Current.Screen.PixelHeight - Current.Top,
        // This is the sum of the insets at the top and at the bottom, so that controls at the bottom aren't covered if the system shows a
        // bar there.
        Side.Bottom => Stage.Current.Screen.PixelHeight - Current.Height,
        _ => 0,
    };

    private sealed class Watch : Component, IUpdate
    {
        private Box m_Last = Current;
        private double m_LastCheckTime = Stage.Current.Time.Real;

        public void Update()
        {
            var now = Stage.Current.Time.Real;
            if (now - m_LastCheckTime < CHECK_INTERVAL) return;
            m_LastCheckTime = now;
            var area = Current;
            if (IsSame(area.Corner, m_Last.Corner) && IsSame(area.Size, m_Last.Size)) return;
            m_Last = area;
            OnSafeAreaChanged.Raise(area);
        }

        private static bool IsSame(Vector2 a, Vector2 b) =>
            MathF.Abs(a.X - b.X) < SMALLEST_CHANGE && MathF.Abs(a.Y - b.Y) < SMALLEST_CHANGE;
    }
}
