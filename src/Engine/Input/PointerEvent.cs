using System.Numerics;

namespace Quillfern.Engine.Input;

/// <summary>A pointer event: the place on the canvas, and the distance moved since the last event.</summary>
public readonly record struct PointerEvent(Vector2 Place, Vector2 Moved = default)
{
    /// <summary>Whether this press is the second one of a double click.</summary>
    public bool IsDouble { get; init; }

    /// <summary>Whether the drag that ends was so short that the press on a control with which it began still counts.</summary>
    public bool IsPress { get; init; }
}

/// <summary>
/// A node or component that answers presses. A press goes to the topmost node under the pointer or, if that doesn't answer, to its nearest
/// parent that does.
/// </summary>
public interface IPress
{
    /// <summary>
    /// Identifies what a press does now, if that can change while the node stays. The second press of a double click only counts if this
    /// value hasn't changed since the first.
    /// </summary>
    object? Meaning => null;

    /// <summary>
    /// If each press replaces this node by a new one, an object that identifies all of them. To the player they are one button, so quick
    /// presses in a row all count. Null for other nodes.
    /// </summary>
    object? Lasts => null;

    void Enter(in PointerEvent at) { }
    void Exit(in PointerEvent at) { }
    void Down(in PointerEvent at) { }

    /// <summary>Called when the pointer is released or a drag ends the press, even if the pointer has left the node.</summary>
    void Up(in PointerEvent at) { }

    /// <summary>Called when the node was pressed and the pointer is released over it, unless a drag has ended the press.</summary>
    void Click(in PointerEvent at) { }
}

/// <summary>
/// A node or component that can be dragged. A press on something inside of it becomes a drag after some distance. On a control, the press
/// counts a little longer, although the drag has already begun.
/// </summary>
public interface IDrag
{
    /// <summary>
    /// Whether the node wants a drag that starts in this direction. If not, its nearest parent that can be dragged is asked.
    /// </summary>
    bool Takes(in PointerEvent start) => true;
    void BeginDrag(in PointerEvent at) { }
    void Drag(in PointerEvent at) { }
    void EndDrag(in PointerEvent at) { }
}

/// <summary>A node or component that answers the wheel. <see cref="PointerEvent.Moved"/> says by how many notches it was turned.</summary>
public interface IWheel
{
    void Wheel(in PointerEvent at);
}
