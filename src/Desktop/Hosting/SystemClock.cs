using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Hosting;

/// <summary>The seconds since the machine was switched on. This clock continues while the machine sleeps, and nobody can set it.</summary>
internal static unsafe partial class SystemClock
{
    // Linux and macOS have different numbers for this clock. Both also have a similar one that stops while the machine sleeps.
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
