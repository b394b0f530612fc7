/*
 * Checks that Busy.During hands on the result or exception of its task, and that IsOn is false
 * again after a success, a late failure and an immediate one.
 */
using Quillfern.GameBase.Core;

namespace Quillfern.Game.Tests.Core;

public sealed class BusyTests
{
    [Fact]
    public async Task After_a_task_has_ended_in_any_way_the_next_one_can_begin()
    {
        var (busy, asked) = (new Busy(), new TaskCompletionSource<int>());
        var answer = busy.During(() => asked.Task);
        Assert.True(busy.IsOn);
        asked.SetResult(7);
        Assert.Equal((7, false), (await answer, busy.IsOn));
        await Assert.ThrowsAsync<TimeoutException>(() => busy.During(async () =>
        {
            await Task.Yield();
            throw new TimeoutException();
        }));
        Assert.False(busy.IsOn);
        // Without async this throws while it is being called, before there is a task to await.
        Func<Task> fails = static () => throw new TimeoutException();
        await Assert.ThrowsAsync<TimeoutException>(() => busy.During(fails));
        Assert.False(busy.IsOn);
    }
}
