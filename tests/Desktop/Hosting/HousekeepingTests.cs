using Quillfern.Desktop.Hosting;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class HousekeepingTests
{
    private const int MEGABYTES = 200;

    [Fact]
    public void Memory_that_nobody_needs_is_given_back_while_the_player_does_nothing()
    {
        var stage = new Stage(new HeadlessHost(Path.GetTempPath()));
        var housekeeping = new Housekeeping(stage);
        Waste();
        var held = Held;

        Play(seconds: 3, isBusy: true);
        Assert.True(Held >= held, "The player was made to wait.");
        Play(seconds: 3, isBusy: false);
        Assert.InRange(Held, 0, held - (MEGABYTES / 2 << 20));

        void Play(float seconds, bool isBusy)
        {
            for (var left = seconds; left > 0; left -= 1 / 60f)
            {
                if (isBusy) stage.Pointer.Post(new InputEvent(InputKind.Move));
                stage.Step();
                housekeeping.Look();
            }
        }
    }

    private static long Held => GC.GetGCMemoryInfo().TotalCommittedBytes;

    private static void Waste()
    {
        var waste = new List<byte[]>();
        while (waste.Count < MEGABYTES) waste.Add(new byte[1 << 20]);
        GC.Collect(0);
        GC.KeepAlive(waste);
    }
}
