using System.Diagnostics;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Releases memory that was needed only for a while, for example to load a scene or to make the music. This happens behind the loading
/// screen, or between two frames while the player does nothing. Otherwise, the runtime would keep the memory until it needs more.
/// </summary>
internal sealed class Housekeeping
{
    private const long WORTH_A_PAUSE = 48 << 20;
    private const int FRAMES_BETWEEN_LOOKS = 60;
    private const double SECONDS_TO_FINISH = 10;

    private readonly Stage m_Stage;
    private long m_Allocated;

    // When to tidy a second time, in seconds of the stage's real time. Memory that was still in use the first time may be free by then.
    private double m_LookAgainAt = double.PositiveInfinity;

    public Housekeeping(Stage stage)
    {
        m_Stage = stage;
        stage.Scenes.Loaded.Add(_ => TidyIfGrown());
    }

    /// <summary>Tidies up if enough memory was allocated and the player does nothing. Called between two frames.</summary>
    public void Look()
    {
        if (m_Stage.Time.Frame % FRAMES_BETWEEN_LOOKS != 0 || !m_Stage.IsCalm || TidyIfGrown() || m_Stage.Time.Real < m_LookAgainAt) return;
        Tidy();
        m_LookAgainAt = double.PositiveInfinity;
    }

    private bool TidyIfGrown()
    {
        if (GC.GetTotalAllocatedBytes() - m_Allocated < WORTH_A_PAUSE) return false;
        Tidy();
        m_LookAgainAt = m_Stage.Time.Real + SECONDS_TO_FINISH;
        return true;
    }

    private void Tidy()
    {
        var start = Stopwatch.GetTimestamp();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        m_Allocated = GC.GetTotalAllocatedBytes();
        Log.Info($"Garbage was collected in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms; "
            + $"{GC.GetGCMemoryInfo().TotalCommittedBytes >> 20} MB are in use.");
    }
}
