using System.Numerics;

namespace Quillfern.Engine.Input;

/// <summary>Where the pointer is on the canvas, how far it moved since the last event, and the button, 1 for the left one.</summary>
public readonly record struct PointerEvent(Vector2 Place, Vector2 Moved = default, int Button = 1)
{
    /// <summary>Whether a press is the second one of a double click.</summary>
    public bool IsDouble { get; init; }
}

/// <summary>
/// A node or component that answers presses. The pointer asks the topmost node under it and, from there upwards, the first that does.
/// </summary>
public interface IPress
{
    /// <summary>
    /// What a press would do now, as far as that changes while the node stays. The second press of a double click reaches only what means the
    /// same as at the first.
    /// </summary>
    object? Meaning => null;

    /// <summary>Whoever is made anew by its own press names something that stays: it is the same to the player, and takes press after press.</summary>
    object? Lasts => null;

    void Enter(in PointerEvent at) { }
    void Exit(in PointerEvent at) { }
    void Down(in PointerEvent at) { }

    /// <summary>The end of every press, also of one that has left the node or become a drag.</summary>
    void Up(in PointerEvent at) { }

    /// <summary>Pressed and released over the node.</summary>
    void Click(in PointerEvent at) { }
}

/// <summary>A node or component that can be dragged. A press on something inside of it becomes a drag after some distance.</summary>
public interface IDrag
{
    /// <summary>Whether a movement in this direction is meant for it; else the next one above is asked.</summary>
    bool Takes(in PointerEvent start) => true;
    void BeginDrag(in PointerEvent at) { }
    void Drag(in PointerEvent at) { }
    void EndDrag(in PointerEvent at) { }
}

/// <summary>A node or component that answers the wheel. <see cref="PointerEvent.Moved"/> holds its notches.</summary>
public interface IWheel
{
    void Wheel(in PointerEvent at);
}
