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

/// <summary>One event as the system reported it, in order. Places are pixels of the window; the wheel's are notches.</summary>
public readonly record struct InputEvent(InputKind Kind, Vector2 Place = default)
{
    /// <summary>1 left, 2 middle, 3 right.</summary>
    public int Button { get; init; }
    public string? Text { get; init; }
    public Key Key { get; init; }
    public bool Control { get; init; }
    public bool Shift { get; init; }
}
