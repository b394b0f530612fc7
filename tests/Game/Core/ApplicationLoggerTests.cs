/*
 * Checks the fault report that the logger writes to faults.log in the host's data folder. Both
 * tests touch ApplicationLogger.Instance before they log, read the file back, and tell Expect how
 * many errors they caused on purpose.
 */
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Diagnostics;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Tests.Core;

public sealed class ApplicationLoggerTests : StageTest
{
    private string Reports => File.ReadAllText(Path.Combine(Host.DataFolder, "faults.log"));

    [Fact]
    public void A_fault_is_written_down_with_what_led_to_it_and_without_secrets()
    {
        ApplicationLogger.Instance.SetKeyValue("Version", "1.2.3");
        var secret = DeviceIdentity.Load(Host.DataFolder).GuestSecret;
        Log.Info("The door was opened.");
        // The secret stands in the message and in the exception's text, so neither way into the
        // report may let it through.
        Log.Error($"It fell: {secret}", new InvalidOperationException($"over {secret}"));
        Expect(errors: 1);
        Assert.Contains("The door was opened.", Reports);
        Assert.Contains("Version: 1.2.3", Reports);
        Assert.Contains("InvalidOperationException", Reports);
        Assert.DoesNotContain(secret, Reports);
    }

    [Fact]
    public void A_fault_in_every_frame_neither_fills_the_disk_nor_hides_the_next()
    {
        _ = ApplicationLogger.Instance;
        // Repeats must not fill the file, yet all 1000 still count beside the one different error.
        for (var i = 0; i < 1000; i++) Log.Error("Again.");
        Log.Error("Something else.");
        Expect(errors: 1001);
        Assert.Contains("Something else.", Reports);
        Assert.InRange(Reports.Length, 1, 100_000);
    }
}
