/*
 * Checks that Housekeeping gives memory back to the system while the player is idle. Waste fills
 * the heap with arrays and drops them, Play runs frames on a headless stage with or without input,
 * and Held measures the heap before and after.
 */
using System.Runtime.CompilerServices;
using Quillfern.Desktop.Hosting;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class HousekeepingTests
{
    private const int MEGABYTES = 200;

    private readonly Stage m_Stage = new(new HeadlessHost(Path.GetTempPath()));
    private readonly Housekeeping m_Housekeeping;

    public HousekeepingTests() => m_Housekeeping = new Housekeeping(m_Stage);

    [Fact]
    public void Memory_that_nobody_needs_is_given_back_while_the_player_does_nothing()
    {
        Waste(inUse: static () => { });
        var held = Held;
        Play(isBusy: true);
        Assert.True(Held >= held, "The player was made to wait.");
        Play(isBusy: false);
        // At least half of the waste has to be gone: 200 / 2 << 20 is 104,857,600 bytes.
        Assert.InRange(Held, 0, held - (MEGABYTES / 2 << 20));
    }

    [Fact]
    public void Memory_that_was_still_in_use_at_first_is_given_back_later()
    {
        var held = 0L;
        Waste(inUse: () =>
        {
            Play(isBusy: false);
            held = Held;
        });
        Play(isBusy: false, seconds: 15);
        Assert.InRange(Held, 0, held - (MEGABYTES / 2 << 20));
    }

    /// <summary>
    /// The runtime reports the state as of its last collection, so this changes only when another
    /// one has run.
    /// </summary>
    private static long Held => GC.GetGCMemoryInfo().TotalCommittedBytes;

    private void Play(bool isBusy, int seconds = 3)
    {
        for (var frames = 60 * seconds; frames > 0; frames--)
        {
            if (isBusy) m_Stage.Pointer.Post(new InputEvent(InputKind.Move));
            m_Stage.Step();
            m_Housekeeping.Look();
        }
    }

    /// <summary>
    /// Inlined, the list could stay reachable from the caller's frame, and the arrays would outlive
    /// the call.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Waste(Action inUse)
    {
        var waste = new List<byte[]>();
        while (waste.Count < MEGABYTES) waste.Add(new byte[1 << 20]);
        // A full collection measures all of it. A smaller one can overlap with one that began before all of this was allocated.
        GC.Collect();
        inUse();
        GC.KeepAlive(waste);
    }
}
