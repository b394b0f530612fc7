using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Core.Display;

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
    private static Overlay? m_Overlay;

    public static readonly Event<Box> OnSafeAreaChanged = new();

    public static Box Current => Stage.Current.Screen.SafeArea;
    public static bool IsMonitoring => m_Watch is { IsDestroyed: false };
    public static bool ActiveHorizontal => Stage.Current.Screen.PixelWidth != (int)Current.Width;
    public static bool ActiveVertical => Stage.Current.Screen.PixelHeight != (int)Current.Height;
    public static bool Active => ActiveHorizontal || ActiveVertical;

    /// <summary>
    /// Whether the area is coloured, for developers. A restart of the game ends this, since the next player may not have the switch for it.
    /// </summary>
    public static bool IsShown
    {
        get => m_Overlay is { IsDestroyed: false };
        set
        {
            m_Overlay?.Destroy();
            if (value) Stage.Current.Kept.Add(m_Overlay = new Overlay());
        }
    }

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

    /// <summary>Colours the whole window, and the safe area once more in another colour.</summary>
    private sealed class Overlay : Node, IUpdate
    {
        private readonly Shade m_Safe = new("#00F2FF4D") { Content = { new Label(Text.Key("SAFE_AREA"), TextLook.Title, 100) } };

        public Overlay()
        {
            (Stretch, Layer) = (0, new Layer(1000));
            Add(new Shade("#F442424D") { Stretch = 0 });
            Add(m_Safe);
        }

        public void Update()
        {
            var (screen, area) = (Stage.Current.Screen, Current);
            m_Safe.Size = area.Size / screen.Scale;
            m_Safe.Position = screen.FromPixels(new Vector2(area.Centre.X, screen.PixelHeight - area.Centre.Y));
        }

        protected override void OnCreate() => Hear(GameEvents.OnRestart, Destroy);
    }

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
