using System.Diagnostics;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Gives memory back that was needed for a while only, as for loading or for making the music: behind the loading screen, or between two
/// frames while the player does nothing. The runtime by itself would keep it until it needs more.
/// </summary>
internal sealed class Housekeeping
{
    private const long WORTH_A_PAUSE = 48 << 20;
    private const int FRAMES_BETWEEN_LOOKS = 60;

    private readonly Stage m_Stage;
    private long m_Needed;

    public Housekeeping(Stage stage)
    {
        m_Stage = stage;
        stage.Scenes.Loaded += _ => Tidy();
    }

    private static long Held => Math.Max(GC.GetTotalMemory(forceFullCollection: false), GC.GetGCMemoryInfo().TotalCommittedBytes);

    /// <summary>Between two frames.</summary>
    public void Look()
    {
        if (m_Stage.Time.Frame % FRAMES_BETWEEN_LOOKS == 0 && m_Stage.IsCalm) Tidy();
    }

    private void Tidy()
    {
        var held = Held;
        if (held - m_Needed < WORTH_A_PAUSE) return;
        var start = Stopwatch.GetTimestamp();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        m_Needed = Held;
        Log.Info($"{(held - m_Needed) >> 20} MB were given back in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms.");
    }
}
