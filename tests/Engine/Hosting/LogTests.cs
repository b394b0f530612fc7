using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Tests.Hosting;

public sealed class LogTests
{
    [Fact]
    public void A_failing_log_listener_disturbs_neither_the_caller_nor_other_listeners()
    {
        var (failed, heard) = (0, new List<string>());
        void Fail(LogLine line)
        {
            failed++;
            throw new IOException("The disk is full.");
        }
        void Record(LogLine line) => heard.Add(line.Text);
        Log.Written.Add(Fail);
        Log.Written.Add(Record);

        Log.Info("one");
        Log.Info("two");

        Log.Written.Remove(Record);
        Assert.Equal(1, failed);
        Assert.Equal(["one", "two"], heard.Where(static text => text.Length == 3));
        Assert.Contains(heard, static text => text.Contains("The disk is full.", StringComparison.Ordinal));
    }
}
