using System.Globalization;
using Quillfern.Desktop.Hosting;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class SystemClockTests
{
    [Fact]
    public void The_clock_counts_the_time_that_the_machine_has_slept()
    {
        if (!OperatingSystem.IsLinux()) return;
        // The clock in this file also counts the time that the machine has slept.
        var uptime = double.Parse(File.ReadAllText("/proc/uptime").Split(' ')[0], CultureInfo.InvariantCulture);
        Assert.InRange(SystemClock.Seconds - uptime, -0.1, 10);
    }
}
