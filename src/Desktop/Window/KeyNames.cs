using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Window;

internal static class KeyNames
{
    private const int SCANCODE = 1 << 30;

    /// <summary>The engine's name of an SDL key; None for keys that the game doesn't know.</summary>
    /// <param name="code">What the key means in the layout of the moment: letters are their own code.</param>
    /// <param name="place">Where it lies, whatever the layout.</param>
    public static Key Of(int code, int place) => code switch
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
        // Ctrl+V is pressed on the same keys where they write Cyrillic, Greek or Hebrew.
        > 127 and < SCANCODE => OfPlace(place),
        _ => Key.None,
    };

    private static Key OfPlace(int place) => place switch
    {
        4 => Key.A,
        6 => Key.C,
        11 => Key.H,
        21 => Key.R,
        25 => Key.V,
        27 => Key.X,
        _ => Key.None,
    };
}
