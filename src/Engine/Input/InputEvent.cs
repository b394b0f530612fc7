using System.Numerics;

namespace Quillfern.Engine.Input;

public enum InputKind
{
    Move,
    Down,
    Up,
    Wheel,

    /// <summary>The pointer has left the window.</summary>
    Leave,
    Text,
    KeyDown,
    KeyUp,
}

public enum Key
{
    None, Enter, Escape, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, Space,
    A, C, V, X, R, H, F11,
}

/// <summary>
/// One input event, as the system reported it. <paramref name="Place"/> is in pixels of the window or, for the wheel, in notches.
/// </summary>
public readonly record struct InputEvent(InputKind Kind, Vector2 Place = default)
{
    /// <summary>The mouse button: 1 is left, 2 middle, 3 right.</summary>
    public int Button { get; init; }
    public string? Text { get; init; }
    public Key Key { get; init; }

    /// <summary>Whether the key went down earlier and repeats itself because it is held.</summary>
    public bool IsRepeated { get; init; }
    public bool Control { get; init; }
    public bool Shift { get; init; }
}
