using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Window;

internal static class KeyNames
{
    private const int SCANCODE = 1 << 30;

    /// <summary>Returns the engine's name of an SDL key, or None if the game doesn't know the key.</summary>
    /// <param name="code">The key's meaning in the current keyboard layout. For a letter, this is the letter itself.</param>
    /// <param name="place">The key's position on the keyboard, which doesn't depend on the layout.</param>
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
        // In Cyrillic, Greek and Hebrew layouts, shortcuts such as Ctrl+V are on the same keys as in Latin ones.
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
