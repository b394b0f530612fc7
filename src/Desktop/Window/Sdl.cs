using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Window;

/// <summary>
/// Calls the SDL library that MonoGame has loaded, for what MonoGame doesn't offer. Examples are every click in order (MonoGame's own mouse
/// state loses clicks between two frames), whole text input, and the clipboard.
/// </summary>
internal static unsafe partial class Sdl
{
    private const string LIBRARY = "SDL2 of MonoGame";

    private const uint WINDOW = 0x200, KEY_DOWN = 0x300, KEY_UP = 0x301, TEXT = 0x303;
    private const uint MOVE = 0x400, BUTTON_DOWN = 0x401, BUTTON_UP = 0x402, WHEEL = 0x403;

    /// <summary>The numbers of window events.</summary>
    private const byte SHOWN = 1, HIDDEN = 2, EXPOSED = 3, MINIMISED = 7, MAXIMISED = 8, RESTORED = 9, POINTER_LEFT = 11, FOCUSED = 12;

    /// <summary>Masks of the modifier keys, for the left and the right one.</summary>
    private const int SHIFT = 0x0003, CONTROL = 0x00C0, ALT = 0x0300, COMMAND = 0x0C00;

    private static Action<InputEvent>? m_Taker;
    private static delegate* unmanaged[Cdecl]<void> m_Flush;

    /// <summary>Raised with true when the window is out of sight, and with false when it can be seen again.</summary>
    public static event Action<bool>? Covered;

    public static string? VideoDriver => Marshal.PtrToStringUTF8(SDL_GetCurrentVideoDriver());

    public static string Clipboard
    {
        get
        {
            var text = SDL_GetClipboardText();
            var copy = Marshal.PtrToStringUTF8(text) ?? "";
            SDL_free(text);
            return copy;
        }
        set => _ = SDL_SetClipboardText(value);
    }

    /// <summary>
    /// The size of the display on which the window opens, without the system's task bars, in pixels. Can only be read after MonoGame's game
    /// object has been created.
    /// </summary>
    public static Resolution Room
    {
        get
        {
            var box = stackalloc int[4];
            return SDL_GetDisplayUsableBounds(DisplayOfWindow, box) == 0 ? new Resolution(box[2], box[3]) : default;
        }
    }

    /// <summary>
    /// The number of the display on which MonoGame opens the window: the first one or, on Linux, the one with the pointer.
    /// </summary>
    private static int DisplayOfWindow
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return 0;
            int x, y;
            var box = stackalloc int[4];
            _ = SDL_GetGlobalMouseState(&x, &y);
            for (var display = 0; SDL_GetDisplayBounds(display, box) == 0; display++)
                if (x >= box[0] && x < box[0] + box[2] && y >= box[1] && y < box[1] + box[3]) return display;
            return 0;
        }
    }

    /// <summary>
    /// The factor by which Windows enlarges programs on a display with small pixels, such as 1.5. Always 1 on other systems.
    /// </summary>
    public static float Density
    {
        get
        {
            const float ONE_TO_ONE = 96;
            float across = 0;
            return OperatingSystem.IsWindows() && SDL_GetDisplayDPI(0, null, &across, null) == 0 ? across / ONE_TO_ONE : 1;
        }
    }

    [ModuleInitializer]
    internal static void FindLibrary() => NativeLibrary.SetDllImportResolver(typeof(Sdl).Assembly, static (name, _, _) =>
    {
        if (name != LIBRARY) return 0;
        var file = OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0";
        return NativeLibrary.Load(file, typeof(Microsoft.Xna.Framework.Game).Assembly, null);
    });

    /// <summary>
    /// Keeps Windows from enlarging the finished picture, which would blur it. Must be called before the window is created.
    /// </summary>
    public static void DrawEveryPixel() => _ = SDL_SetHint("SDL_WINDOWS_DPI_AWARENESS", "permonitorv2");

    /// <summary>Lets the game draw without a display. Must be called before the window is created.</summary>
    public static void DrawOffscreen() => _ = SDL_SetHint("SDL_VIDEODRIVER", "offscreen");

    /// <summary>
    /// Shows a message box of the system with one button, for use before there is a window. Does nothing without a display.
    /// </summary>
    public static void ShowMessage(string title, string text) => _ = SDL_ShowSimpleMessageBox(0x10, title, text, 0);

    /// <summary>Passes input events to <paramref name="taker"/>, in the system's order.</summary>
    public static void Watch(Action<InputEvent> taker)
    {
        m_Taker = taker;
        SDL_AddEventWatch(&OnEvent, 0);
    }

    /// <summary>Fetches new events between two frames. Must be called on the window's thread.</summary>
    public static void TakeEvents() => SDL_PumpEvents();

    public static void WaitForDisplay(bool wait) => _ = SDL_GL_SetSwapInterval(wait ? 1 : 0);

    /// <summary>
    /// Has the graphics driver draw what it has received so far. With a window, this happens when the frame is shown. Without one, the
    /// driver would put the work off until the next frame, which would then wait for it.
    /// </summary>
    public static void DrawNow()
    {
        if (m_Flush == null) m_Flush = (delegate* unmanaged[Cdecl]<void>)SDL_GL_GetProcAddress("glFlush");
        m_Flush();
    }

    /// <summary>Sets the window's icon from a square of premultiplied pixels.</summary>
    public static void SetIcon(nint window, byte[] pixels, int side)
    {
        const uint RED = 0xFF, GREEN = 0xFF00, BLUE = 0xFF0000, ALPHA = 0xFF000000;
        fixed (byte* start = pixels)
        {
            var surface = SDL_CreateRGBSurfaceFrom((nint)start, side, side, 32, side * 4, RED, GREEN, BLUE, ALPHA);
            SDL_SetWindowIcon(window, surface);
            SDL_FreeSurface(surface);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnEvent(nint data, byte* e)
    {
        var type = *(uint*)e;
        if (type == WINDOW) NoteWindow(e[12]);
        if (Read(type, e) is { } input) m_Taker?.Invoke(input);
        return 0;
    }

    private static void NoteWindow(byte what)
    {
        if (what is HIDDEN or MINIMISED) Covered.Raise(true);
        // Systems use different events to report that a window can be seen again.
        else if (what is SHOWN or EXPOSED or MAXIMISED or RESTORED or FOCUSED) Covered.Raise(false);
    }

    private static InputEvent? Read(uint type, byte* e) => type switch
    {
        WINDOW when e[12] == POINTER_LEFT => new InputEvent(InputKind.Leave),
        MOVE => new InputEvent(InputKind.Move, Place(e)),
        BUTTON_DOWN => new InputEvent(InputKind.Down, Place(e)) { Button = e[16] },
        BUTTON_UP => new InputEvent(InputKind.Up, Place(e)) { Button = e[16] },
        WHEEL => new InputEvent(InputKind.Wheel, new Vector2(*(float*)(e + 28), *(float*)(e + 32))),
        // With Ctrl held, Linux still reports letters that aren't Latin as text.
        TEXT when IsShortcut(SDL_GetModState()) => null,
        TEXT => new InputEvent(InputKind.Text) { Text = Marshal.PtrToStringUTF8((nint)(e + 12)) },
        KEY_DOWN or KEY_UP => new InputEvent(type == KEY_DOWN ? InputKind.KeyDown : InputKind.KeyUp)
        {
            Key = KeyNames.Of(*(int*)(e + 20), place: *(int*)(e + 16)),
            IsRepeated = e[13] != 0,
            Shift = (*(ushort*)(e + 24) & SHIFT) != 0,
            Control = IsShortcut(*(ushort*)(e + 24)),
        },
        _ => null,
    };

    /// <summary>
    /// Whether Ctrl (Command on a Mac) is held without Alt. On Windows, Ctrl and Alt together are AltGr, which writes letters.
    /// </summary>
    /// <param name="held">SDL's mask of the modifier keys.</param>
    internal static bool IsShortcut(int held) => (held & (OperatingSystem.IsMacOS() ? COMMAND : CONTROL)) != 0 && (held & ALT) == 0;

    private static Vector2 Place(byte* e) => new(*(int*)(e + 20), *(int*)(e + 24));

    [LibraryImport(LIBRARY)] private static partial void SDL_AddEventWatch(delegate* unmanaged[Cdecl]<nint, byte*, int> filter, nint data);
    [LibraryImport(LIBRARY, StringMarshalling = StringMarshalling.Utf8)] private static partial int SDL_SetHint(string name, string value);
    [LibraryImport(LIBRARY)] private static partial nint SDL_GetCurrentVideoDriver();
    [LibraryImport(LIBRARY)] private static partial int SDL_GetModState();
    [LibraryImport(LIBRARY)] private static partial void SDL_PumpEvents();
    [LibraryImport(LIBRARY)] private static partial nint SDL_GetClipboardText();
    [LibraryImport(LIBRARY)] private static partial void SDL_free(nint memory);
    [LibraryImport(LIBRARY, StringMarshalling = StringMarshalling.Utf8)] private static partial int SDL_SetClipboardText(string text);
    [LibraryImport(LIBRARY, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SDL_ShowSimpleMessageBox(uint flags, string title, string text, nint window);
    [LibraryImport(LIBRARY)] private static partial uint SDL_GetGlobalMouseState(int* x, int* y);
    [LibraryImport(LIBRARY)] private static partial int SDL_GetDisplayBounds(int display, int* box);
    [LibraryImport(LIBRARY)] private static partial int SDL_GetDisplayUsableBounds(int display, int* box);
    [LibraryImport(LIBRARY)] private static partial int SDL_GetDisplayDPI(int display, float* diagonal, float* across, float* up);
    [LibraryImport(LIBRARY, StringMarshalling = StringMarshalling.Utf8)] private static partial nint SDL_GL_GetProcAddress(string name);
    [LibraryImport(LIBRARY)] private static partial int SDL_GL_SetSwapInterval(int interval);
    [LibraryImport(LIBRARY)]
    private static partial nint SDL_CreateRGBSurfaceFrom(
        nint pixels, int width, int height, int depth, int pitch, uint red, uint green, uint blue, uint alpha);
    [LibraryImport(LIBRARY)] private static partial void SDL_SetWindowIcon(nint window, nint surface);
    [LibraryImport(LIBRARY)] private static partial void SDL_FreeSurface(nint surface);
}
