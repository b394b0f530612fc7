using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>Shows how far down a view is scrolled, and scrolls it by dragging. Hidden while everything fits.</summary>
public sealed class ScrollBar : Node, IPress, IDrag, IWheel
{
    private const float SHORTEST = 48;
    private const float TOUCH = 16;

    private readonly ScrollView m_View;
    private readonly Picture m_Track = Stage.Current.Host.Pictures["ui/scroll_track"];
    private readonly Picture m_Thumb = Stage.Current.Host.Pictures["ui/scroll_thumb"];

    /// <summary>The distance from the pointer to the thumb's upper end during a drag.</summary>
    private float m_Grip;

    public ScrollBar(ScrollView view)
    {
        m_View = view;
        MeetsPointer = true;
        Size = new Vector2(14, 0);
    }

    public bool Shows => m_View.Range.Y > 0.5f;

    private Box Thumb
    {
        get
        {
            var (box, view, range) = (Box, m_View.Extent.Y, m_View.Range.Y);
            var length = Math.Clamp(box.Height * view / Math.Max(1, view + range), Math.Min(SHORTEST, box.Height), box.Height);
            var top = box.Top - (box.Height - length) * Math.Clamp(1 - m_View.Normalised.Y, 0, 1);
            return new Box(box.Left, top - length, box.Width, length);
        }
    }

    public override bool Covers(Vector2 local) =>
        Shows && local.X >= Box.Left - TOUCH && local.X <= Box.Right + TOUCH && local.Y >= Box.Bottom && local.Y <= Box.Top;

    protected internal override void Draw(Painter painter)
    {
        if (!Shows) return;
        painter.DrawNine(m_Track, Box, Colour.White);
        painter.DrawNine(m_Thumb, Thumb, Colour.White);
    }

    void IPress.Down(in PointerEvent at)
    {
        Grasp(at);
        ScrollTo(ToLocal(at.Place).Y);
    }

    /// <summary>Grasps the thumb again, since a press that was ignored can still become a drag.</summary>
    void IDrag.BeginDrag(in PointerEvent at) => Grasp(at);

    void IDrag.Drag(in PointerEvent at) => ScrollTo(ToLocal(at.Place).Y);
    void IWheel.Wheel(in PointerEvent at) => ((IWheel)m_View).Wheel(at);

    private void Grasp(in PointerEvent at)
    {
        var (thumb, y) = (Thumb, ToLocal(at.Place).Y);
        m_Grip = y <= thumb.Top && y >= thumb.Bottom ? thumb.Top - y : thumb.Height / 2;
    }

    private void ScrollTo(float y)
    {
        var room = Box.Height - Thumb.Height;
        if (!m_View.CanDrag || room <= 0) return;
        m_View.Stop();
        m_View.Normalised = m_View.Normalised with { Y = 1 - Math.Clamp((Box.Top - y - m_Grip) / room, 0, 1) };
    }
}
