using System.Diagnostics;

namespace Quillfern.Server.Core;

/// <summary>A clock for waiting times, which never jumps.</summary>
public static class Uptime
{
    public static TimeSpan Now => Stopwatch.GetElapsedTime(0);
}
