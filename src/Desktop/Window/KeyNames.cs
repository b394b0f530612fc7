using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Window;

internal static class KeyNames
{
    private const int SCANCODE = 1 << 30;

    /// <summary>The engine's name of an SDL key code; None for keys that the game doesn't know.</summary>
    public static Key Of(int code) => code switch
    {
        13 or SCANCODE | 88 => Key.Enter,
        27 => Key.Escape,
        9 => Key.Tab,
        8 => Key.Backspace,
        127 => Key.Delete,
        32 => Key.Space,
        'a' => Key.A,
        'c' => Key.C,
        'v' => Key.V,
        'x' => Key.X,
        'r' => Key.R,
        'h' => Key.H,
        SCANCODE | 68 => Key.F11,
        SCANCODE | 74 => Key.Home,
        SCANCODE | 77 => Key.End,
        SCANCODE | 79 => Key.Right,
        SCANCODE | 80 => Key.Left,
        SCANCODE | 81 => Key.Down,
        SCANCODE | 82 => Key.Up,
        _ => Key.None,
    };
}
