namespace Quillfern.Shared.Evenings;

/// <summary>Collects many short times, in steps of a tenth of a millisecond. Any thread may add to it.</summary>
public sealed class Stopwatches
{
    private const int LAST = 100;

    private readonly long[] m_Counts = new long[LAST + 1];
    private long m_Ticks;

    public TimeSpan Mean => new(m_Ticks / Math.Max(1, m_Counts.Sum()));

    /// <summary>The time that only one of a thousand recorded times exceeds.</summary>
    public TimeSpan Long
    {
        get
        {
            var (step, left) = (LAST, m_Counts.Sum() / 1000);
            while (step > 0 && (left -= m_Counts[step]) >= 0) step--;
            return TimeSpan.FromMilliseconds((step + 1) / 10.0);
        }
    }

    public void Add(TimeSpan time)
    {
        Interlocked.Add(ref m_Ticks, time.Ticks);
        Interlocked.Increment(ref m_Counts[Math.Min(LAST, (int)(10 * time.TotalMilliseconds))]);
    }
}
