using System.Diagnostics;

namespace Quillfern.Desktop.Window;

/// <summary>Sleeps until the next frame is due, for displays that don't limit the number of frames themselves.</summary>
internal sealed class FrameLimiter(double framesPerSecond)
{
    private readonly long m_Length = (long)(Stopwatch.Frequency / framesPerSecond);
    private long m_Began, m_Due = Stopwatch.GetTimestamp();

    /// <summary>Waits until the next frame is due. Called once after each frame.</summary>
    public void Wait()
    {
        m_Began = m_Due;
        WaitUntil(m_Began + m_Length);
    }

    /// <summary>Leaves out the frame for which <see cref="Wait"/> has just waited, and waits until the frame after it is due.</summary>
    public void Skip()
    {
        m_Began += m_Length;
        WaitUntil(m_Began + m_Length);
    }

    private void WaitUntil(long due)
    {
        var now = Stopwatch.GetTimestamp();
        // After a late frame, the next one isn't shown sooner to make up for the delay.
        m_Due = Math.Max(due, now);
        var milliseconds = (int)((m_Due - now) * 1000 / Stopwatch.Frequency);
        if (milliseconds > 0) Thread.Sleep(milliseconds);
    }
}
