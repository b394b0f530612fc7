using Quillfern.Desktop.Door;

namespace Quillfern.Desktop.Tests.Door;

public sealed class FrameQueueTests
{
    [Fact]
    public async Task Work_that_fails_at_once_fails_for_who_asked_and_not_in_the_frame()
    {
        var frames = new FrameQueue();
        var faulty = frames.Do<int>(static () => throw new InvalidOperationException("on purpose"));
        var sound = frames.Do(static () => Task.FromResult(7));
        frames.Run();
        await Assert.ThrowsAsync<InvalidOperationException>(() => faulty);
        Assert.Equal(7, await sound);
    }
}
