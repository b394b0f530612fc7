using Quillfern.Desktop.Door;

namespace Quillfern.Desktop.Tests.Door;

public sealed class FrameQueueTests
{
    [Fact]
    public async Task An_exception_in_queued_work_reaches_its_caller_and_not_the_frame()
    {
        var frames = new FrameQueue();
        var faulty = frames.Do<int>(static () => throw new InvalidOperationException("on purpose"));
        var sound = frames.Do(static () => Task.FromResult(7));
        frames.Run();
        await Assert.ThrowsAsync<InvalidOperationException>(() => faulty);
        Assert.Equal(7, await sound);
    }
}
