using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Hosting;

/// <summary>The clock that a machine has run by since it was switched on. It goes on while the machine sleeps, and nobody can set it.</summary>
internal static unsafe partial class SystemClock
{
    // Linux and macOS have it under different numbers, and each has another one that stands still in a sleep.
    private const int BOOT_TIME = 7, MAC_MONOTONIC = 6;

    public static double Seconds
    {
        get
        {
            if (OperatingSystem.IsWindows()) return Environment.TickCount64 / 1000.0;
            var time = stackalloc long[2];
            _ = clock_gettime(OperatingSystem.IsMacOS() ? MAC_MONOTONIC : BOOT_TIME, time);
            return time[0] + time[1] / 1e9;
        }
    }

    [LibraryImport("libc")] private static partial int clock_gettime(int clock, long* time);
}
