using System.Diagnostics;

namespace Quillfern.Desktop.Window;

/// <summary>Sleeps until the next frame is due, for displays that don't hold drawing back by themselves.</summary>
internal sealed class FrameLimiter(double framesPerSecond)
{
    private readonly long m_Length = (long)(Stopwatch.Frequency / framesPerSecond);
    private long m_Due = Stopwatch.GetTimestamp();

    public void Wait()
    {
        var now = Stopwatch.GetTimestamp();
        // A late frame isn't made up for by a hasty one.
        m_Due = Math.Max(m_Due + m_Length, now);
        var milliseconds = (int)((m_Due - now) * 1000 / Stopwatch.Frequency);
        if (milliseconds > 0) Thread.Sleep(milliseconds);
    }
}
