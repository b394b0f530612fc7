using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Sound;

/// <summary>
/// Silences Linux's sound library. Without a sound device, it would write a page of complaints to the console, where one line of the game's
/// log is enough.
/// </summary>
internal static unsafe partial class Alsa
{
    private const string LIBRARY = "libasound.so.2";

    public static void BeQuiet()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(LIBRARY, out _)) return;
        _ = snd_lib_error_set_handler(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    [LibraryImport(LIBRARY)]
    private static partial int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}
