namespace Quillfern.Game.Core;

/// <summary>Something that goes on once at a time, such as a request. However it ends, the next one can begin.</summary>
public sealed class Busy
{
    public bool IsOn { get; private set; }

    public async Task<T> During<T>(Func<Task<T>> work)
    {
        IsOn = true;
        try
        {
            return await work();
        }
        finally
        {
            IsOn = false;
        }
    }

    public Task During(Func<Task> work) => During(async () =>
    {
        await work();
        return true;
    });
}
