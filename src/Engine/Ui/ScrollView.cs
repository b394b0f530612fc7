using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>
/// Shows a part of its content, which the player can drag, throw or scroll with the wheel. <see cref="Offset"/> counts canvas units from
/// the beginning; <see cref="Normalised"/> is 0 at the left and at the bottom, 1 at the right and at the top.
/// </summary>
public sealed class ScrollView : Node, IDrag, IWheel, IUpdate, IKeepsState
{
    private const float SLOWS_TO = 0.135f;
    private const float SPRING_SECONDS = 0.1f;
    private const float GLIDE_SECONDS = 0.07f;
    private const float NOTCH = 120;

    /// <summary>Canvas units per second up to which the player can still aim at what glides past.</summary>
    private const float SLOW = 100;

    /// <summary>Seconds that players need to notice that the content has come to its end and stands still.</summary>
    private const double UNNOTICED_SECONDS = 0.25;

    private readonly Fit m_Content;
    private Vector2 m_Offset;
    private Vector2 m_Reported = new(float.NaN);
    private Vector2 m_Pull;

    /// <summary>How far the pointer has dragged the content since the last frame.</summary>
    private Vector2 m_Moved;

    /// <summary>The <see cref="Offset"/> to which the wheel or a key scrolls. Null if neither does.</summary>
    private Vector2? m_Aim;
    private bool m_IsDragged;

    /// <summary>When the content last ran against its end quickly, in the stage's real time.</summary>
    private double m_EndedAt = double.NegativeInfinity;

    public ScrollView(bool isHorizontal = false, bool isVertical = true)
    {
        (IsHorizontal, IsVertical) = (isHorizontal, isVertical);
        Clips = true;
        MeetsPointer = true;
        m_Content = new Fit
        {
            AnchorMin = new Vector2(0, isHorizontal && !isVertical ? 0 : 1),
            AnchorMax = new Vector2(isVertical && !isHorizontal ? 1 : 0, 1),
            Pivot = Anchors.TopLeft,
        };
        Add(m_Content);
    }

    public bool IsHorizontal { get; }
    public bool IsVertical { get; }
    public override Node Content => m_Content;

    /// <summary>Whether the player may scroll, by dragging, with the wheel or with the arrow keys.</summary>
    public bool CanDrag { get; set; } = true;
    public bool HasInertia { get; set; } = true;

    /// <summary>Whether Tab scrolls to the controls that are out of sight.</summary>
    public bool FollowsFocus { get; init; } = true;

    /// <summary>Whether the wheel scrolls. If not, it can do something else here, such as turn pages.</summary>
    public bool FollowsWheel { get; init; } = true;

    /// <summary>Canvas units per second.</summary>
    public Vector2 Velocity { get; set => field = Along(value); }

    /// <summary>
    /// Whether the content glides on after a drag, so fast that a press can't be meant for anything in it, or did so until just now.
    /// </summary>
    internal bool RushesPast => IsFast || Stage.Current.Time.Real - m_EndedAt < UNNOTICED_SECONDS;

    private bool IsFast => Velocity.Length() > SLOW;

    /// <summary>Raised with the normalised position, only if the position has really changed.</summary>
    public event Action<Vector2>? Moved;

    /// <summary>The largest <see cref="Offset"/> in both directions.</summary>
    public Vector2 Range => Vector2.Max(Vector2.Zero, m_Content.Extent - Extent);

    /// <summary>How far the view is scrolled to the right and down, in canvas units.</summary>
    public Vector2 Offset
    {
        get => m_Offset;
        set
        {
            m_Offset = Along(value);
            m_Content.Position = new Vector2(-m_Offset.X, m_Offset.Y);
            ReportMove();
        }
    }

    public Vector2 Normalised
    {
        get
        {
            var range = Range;
            return new Vector2(range.X > 0 ? m_Offset.X / range.X : 0, range.Y > 0 ? 1 - m_Offset.Y / range.Y : 1);
        }
        set => Offset = new Vector2(value.X, 1 - value.Y) * Range;
    }

    /// <summary>Returns the scroll views that contain a node, from the innermost out. A scroll view contains itself.</summary>
    internal static IEnumerable<ScrollView> Around(Node? node)
    {
        for (; node is not null; node = node.Parent)
            if (node is ScrollView list) yield return list;
    }

    public void Stop() => (Velocity, m_Aim) = (Vector2.Zero, null);

    void IKeepsState.Succeed(Node before) => Offset = ((ScrollView)before).Offset;

    /// <summary>
    /// Scrolls immediately to a node in the content, so that it is at the beginning (0), in the middle (0.5) or at the end (1) of the view,
    /// as far as the content reaches.
    /// </summary>
    public void JumpTo(Node child, float part = 0)
    {
        m_Content.ArrangeNow();
        Stop();
        Offset = Vector2.Clamp(PlaceOf(child, part), Vector2.Zero, Range);
    }

    /// <summary>Scrolls immediately until a node is in the middle of the view, unless the whole node is visible already.</summary>
    public void Reveal(Node child)
    {
        m_Content.ArrangeNow();
        if (!Shows(child)) JumpTo(child, 0.5f);
    }

    /// <summary>Scrolls back to the end if the content has become shorter.</summary>
    public void KeepInRange() => Offset = Vector2.Clamp(Offset, Vector2.Zero, Range);

    /// <summary>Scrolls smoothly by some notches of the mouse wheel: to the right and down, or back if they are negative.</summary>
    public void ScrollBy(Vector2 notches)
    {
        if (CanDrag) Glide((m_Aim ?? m_Offset) + notches * NOTCH);
    }

    /// <summary>Leaves out the direction in which the view can't be scrolled.</summary>
    private Vector2 Along(Vector2 way) => new(IsHorizontal ? way.X : 0, IsVertical ? way.Y : 0);

    private void Glide(Vector2 to)
    {
        Stop();
        m_Aim = Vector2.Clamp(to, Vector2.Zero, Range);
    }

    /// <summary>Whether the whole node is inside the view.</summary>
    public bool Shows(Node child)
    {
        var (first, last) = (PlaceOf(child, 0), PlaceOf(child, 1));
        var isInHeight = first.Y >= m_Offset.Y && last.Y <= m_Offset.Y;
        var isInWidth = first.X >= m_Offset.X && last.X <= m_Offset.X;
        return (isInHeight || !IsVertical) && (isInWidth || !IsHorizontal);
    }

    /// <summary>Whether any part of the node is inside the view.</summary>
    public bool ShowsPartOf(Node child)
    {
        var (at, size) = (PlaceOf(child, 0) - m_Offset, child.Box.Size);
        return at.X < Extent.X && at.X + size.X > 0 && at.Y < Extent.Y && at.Y + size.Y > 0;
    }

    /// <summary>Whether the pointer is over a node in the content, and not beside the view, where the node can't be seen.</summary>
    public bool HasPointerOn(Node child)
    {
        var pointer = Stage.Current.Pointer.Place;
        return Box.Contains(ToLocal(pointer)) && child.Box.Contains(child.ToLocal(pointer));
    }

    private Vector2 PlaceOf(Node child, float part)
    {
        var box = child.Box;
        var corner = m_Content.ToLocal(child.ToWorld(new Vector2(box.Left, box.Top)));
        return new Vector2(corner.X, -corner.Y) + (box.Size - Extent) * part;
    }

    public void Update()
    {
        var seconds = Stage.Current.Time.RealDelta;
        if (m_IsDragged)
        {
            if (seconds > 0) Velocity = Vector2.Lerp(Velocity, m_Moved / seconds, 0.5f);
            m_Moved = Vector2.Zero;
            return;
        }
        if (m_Aim is { } aim)
        {
            var ahead = (aim - m_Offset) * MathF.Exp(-seconds / GLIDE_SECONDS);
            if (ahead.Length() < 0.5f) m_Aim = null;
            Offset = m_Aim is null ? aim : aim - ahead;
            return;
        }
        var beyond = m_Offset - Vector2.Clamp(m_Offset, Vector2.Zero, Range);
        if (beyond == Vector2.Zero && Velocity == Vector2.Zero) return;
        if (beyond != Vector2.Zero)
        {
            if (IsFast) m_EndedAt = Stage.Current.Time.Real;
            // The content returns to its edge without swinging.
            Velocity = Vector2.Zero;
            var left = beyond * MathF.Exp(-seconds / SPRING_SECONDS);
            Offset = m_Offset - beyond + (left.Length() < 0.5f ? Vector2.Zero : left);
            return;
        }
        Velocity *= MathF.Pow(SLOWS_TO, seconds);
        if (Velocity.Length() < 10) Velocity = Vector2.Zero;
        Offset += Velocity * seconds;
    }

    bool IDrag.Takes(in PointerEvent start)
    {
        if (!CanDrag || Range == Vector2.Zero) return false;
        return IsHorizontal && IsVertical || IsHorizontal == (MathF.Abs(start.Moved.X) > MathF.Abs(start.Moved.Y));
    }

    void IDrag.BeginDrag(in PointerEvent at)
    {
        m_IsDragged = true;
        (m_Pull, m_Moved) = (m_Offset, Vector2.Zero);
        Stop();
    }

    void IDrag.Drag(in PointerEvent at)
    {
        var moved = new Vector2(-at.Moved.X, at.Moved.Y) / Math.Max(0.001f, WorldScale);
        m_Pull += moved;
        // Beyond its edge, the content follows the pointer only half as far.
        var inside = Vector2.Clamp(m_Pull, Vector2.Zero, Range);
        Offset = inside + (m_Pull - inside) * 0.5f;
        m_Moved += moved;
    }

    void IDrag.EndDrag(in PointerEvent at)
    {
        m_IsDragged = false;
        if (!HasInertia || at.IsPress) Stop();
    }

    void IWheel.Wheel(in PointerEvent at)
    {
        if (FollowsWheel) ScrollBy(IsVertical ? new Vector2(at.Moved.X, -at.Moved.Y) : new Vector2(at.Moved.X - at.Moved.Y, 0));
    }

    private void ReportMove()
    {
        var now = Normalised;
        if (now == m_Reported) return;
        m_Reported = now;
        Stage.Current.KeepFullFrameRate();
        Moved.Raise(now);
    }
}
