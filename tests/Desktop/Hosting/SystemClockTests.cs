using System.Globalization;
using Quillfern.Desktop.Hosting;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class SystemClockTests
{
    [Fact]
    public void The_clock_counts_the_time_that_the_machine_has_slept()
    {
        if (!OperatingSystem.IsLinux()) return;
        // This file's clock counts the time asleep, too.
        var uptime = double.Parse(File.ReadAllText("/proc/uptime").Split(' ')[0], CultureInfo.InvariantCulture);
        Assert.InRange(SystemClock.Seconds - uptime, -0.1, 10);
    }
}
