using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Manages memory that libraries take from the system, outside the managed heap. Without a graphics card, drawing needs some megabytes for
/// each frame. Linux would take this memory back after each frame and provide it again for the next one, which costs more than all the
/// drawing.
/// </summary>
internal static partial class SystemMemory
{
    private const string LIBRARY = "libc.so.6";
    private const int TRIM_THRESHOLD = -1, NEVER = -1;

    /// <summary>
    /// Keeps the memory that libraries have released, so that the next frame can use it again. Only Linux has to be told so.
    /// </summary>
    public static void DisableTrimming()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad(LIBRARY, out _)) _ = mallopt(TRIM_THRESHOLD, NEVER);
    }

    [LibraryImport(LIBRARY)] private static partial int mallopt(int what, int value);
}
