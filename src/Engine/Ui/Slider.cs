using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>A value between two ends, changed by dragging, by a press on the track or by the arrow keys.</summary>
public sealed class Slider : Node, IPress, IDrag, IFocus, IKeepsState
{
    private const float KNOB = 112;

    private static readonly Vector2 m_DotSize = new(12);
    private static readonly Colour m_Passed = "#FFF0D2", m_Ahead = "#9CC0EE";

    private readonly FocusRing m_Ring = new();
    private readonly Picture m_Track = Stage.Current.Host.Pictures["ui/slider_track"];
    private readonly Picture m_Knob = Stage.Current.Host.Pictures["ui/slider_knob"];
    private readonly Picture m_Dot = Stage.Current.Host.Pictures["ui/dot"];
    private double m_Value;
    private readonly double m_Initial;
    private double m_Least;
    private double m_Most;

    /// <summary>The distance from the pointer to the knob's middle during a drag that began beyond the track. Else 0.</summary>
    private float m_Grip;

    public Slider(double least, double most, double value, Action<double>? changed = null)
    {
        (m_Least, m_Most) = (least, Math.Max(least, most));
        m_Value = m_Initial = Math.Clamp(value, m_Least, m_Most);
        Changed += changed;
        Size = new Vector2(724, 32);
        MeetsPointer = true;
    }

    /// <summary>Raised when the value has really changed, whether the player or the code has changed it.</summary>
    public event Action<double>? Changed;

    /// <summary>The smallest change. 0: the slider can have any value.</summary>
    public double Step { get; set; } = 1;

    /// <summary>
    /// Called instead of a change by <see cref="Step"/> when an arrow key goes down, with true for a higher value. For values that aren't
    /// evenly spaced.
    /// </summary>
    public Action<bool>? StepByKey { get; init; }

    /// <summary>The picture of the track's part before the knob.</summary>
    public Picture Filling { get; set; } = Stage.Current.Host.Pictures["ui/progress_fill_ember"];

    /// <summary>The width of the knob's picture.</summary>
    public float KnobSize { get; set; } = KNOB;

    /// <summary>How far the track extends beyond the first and the last value.</summary>
    public float Overhang { get; set; }

    /// <summary>Whether the track has a dot for each step.</summary>
    public bool ShowsSteps { get; set; }

    /// <summary>The value beyond which the track is grey. Higher values can still be chosen.</summary>
    public double Reach { get; set; } = double.PositiveInfinity;

    public bool IsHeld { get; private set; }

    public double Value
    {
        get => m_Value;
        set
        {
            value = Fitted(value);
            if (value == m_Value) return;
            m_Value = value;
            Changed.Raise(value);
        }
    }

    public double Most { get => m_Most; set => SetRange(m_Least, value); }

    /// <summary>The value's place between both ends, 0 to 1. If both ends are the same, it is 1.</summary>
    public float Part
    {
        get => m_Most > m_Least ? (float)((m_Value - m_Least) / (m_Most - m_Least)) : 1;
        set => Value = m_Least + Math.Clamp(value, 0, 1) * (m_Most - m_Least);
    }

    public void SetRange(double least, double most)
    {
        (m_Least, m_Most) = (least, Math.Max(least, most));
        Value = m_Value;
    }

    /// <summary>
    /// Takes over the value of the replaced slider. If the game has set another value since, the new slider already has that value and
    /// keeps it.
    /// </summary>
    void IKeepsState.Succeed(Node before)
    {
        var earlier = (Slider)before;
        if (earlier.m_Initial == m_Initial) Value = earlier.Value;
    }

    private double Fitted(double value)
    {
        if (double.IsNaN(value)) value = m_Least;
        if (Step > 0) value = m_Least + Math.Round((value - m_Least) / Step, MidpointRounding.AwayFromZero) * Step;
        return Math.Clamp(value, m_Least, m_Most);
    }

    /// <summary>
    /// Beyond the ends of the track, only the knob answers. Otherwise, a press that misses a button beside the slider would choose the first
    /// or the last value.
    /// </summary>
    public override bool Covers(Vector2 local) =>
        MathF.Abs(local.Y - Box.Centre.Y) <= KnobSize / 2 && (IsOnTrack(local.X) || MathF.Abs(local.X - XOf(Part)) <= KnobSize / 2);

    protected internal override void Draw(Painter painter)
    {
        var box = Box;
        if (!Interactable) painter.Grey = 1;
        painter.DrawNine(m_Track, box, Colour.White);
        var at = new Vector2(XOf(Part), box.Centre.Y);
        var length = Overhang > 0 ? at.X - box.Left - 5 : (box.Width - 10) * Part;
        if (length > 1) painter.DrawNine(Filling, new Box(box.Left + 5, box.Bottom + 5, length, box.Height - 10), Colour.White);
        if (Reach < m_Most) DrawBeyond(painter, box, at.X);
        if (ShowsSteps) DrawSteps(painter, box.Centre.Y);
        var knob = new Vector2(KnobSize * (IsHeld ? 1.06f : 1));
        painter.Draw(m_Knob, new Box(at - knob / 2, knob), Colour.White);
        if (Stage.Current.Keyboard.Marks(this)) m_Ring.Draw(painter, new Box(at - knob * 0.35f, knob * 0.7f).Grown(4), KNOB);
    }

    private void DrawBeyond(Painter painter, Box box, float knob)
    {
        var grey = painter.Grey;
        painter.Grey = 1;
        var from = 5 + (Reach < m_Least ? box.Left : XOf((float)((Reach - m_Least) / (m_Most - m_Least))));
        painter.DrawNine(Filling, new Box(from, box.Bottom + 5, box.Right - 5 - from, box.Height - 10), Colour.White.Fade(0.35f));
        if (knob - from > 10) painter.DrawNine(Filling, new Box(from, box.Bottom + 5, knob - from, box.Height - 10), Colour.White);
        if (Value <= Reach) painter.Grey = grey;
    }

    private void DrawSteps(Painter painter, float y)
    {
        var steps = Step > 0 ? (int)((m_Most - m_Least) / Step) : 0;
        for (var i = 0; i <= steps; i++)
        {
            var part = steps > 0 ? (float)i / steps : 1;
            painter.Draw(m_Dot, new Box(new Vector2(XOf(part), y) - m_DotSize / 2, m_DotSize), part <= Part ? m_Passed : m_Ahead);
        }
    }

    private float XOf(float part) => Box.Left + Overhang + (Box.Width - 2 * Overhang) * part;

    private bool IsOnTrack(float x) => x >= Box.Left && x <= Box.Right;

    private void MoveTo(float x) => Part = (x - Box.Left - Overhang) / Math.Max(1, Box.Width - 2 * Overhang);

    void IPress.Down(in PointerEvent at)
    {
        IsHeld = true;
        var x = ToLocal(at.Place).X;
        if (IsOnTrack(x)) MoveTo(x);
    }

    void IPress.Up(in PointerEvent at) => IsHeld = false;

    void IDrag.BeginDrag(in PointerEvent at)
    {
        var x = ToLocal(at.Place).X;
        (IsHeld, m_Grip) = (true, IsOnTrack(x) ? 0 : XOf(Part) - x);
    }

    void IDrag.Drag(in PointerEvent at) => MoveTo(ToLocal(at.Place).X + m_Grip);
    void IDrag.EndDrag(in PointerEvent at) => IsHeld = false;

    bool IFocus.CanFocus => Interactable;

    bool IFocus.KeyDown(in InputEvent key)
    {
        var by = key.Key switch { Key.Left or Key.Down => -1, Key.Right or Key.Up => 1, _ => 0 };
        if (by == 0) return key.Key is Key.Home or Key.End && Jump(key.Key == Key.End);
        if (StepByKey is not null) StepByKey(by > 0);
        else Value += by * (Step > 0 ? Step : (m_Most - m_Least) / 20);
        return true;
    }

    private bool Jump(bool toEnd)
    {
        Value = toEnd ? m_Most : m_Least;
        return true;
    }
}
