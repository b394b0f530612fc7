namespace Quillfern.Server.Core;

/// <summary>The time that players are told. Waiting times don't depend on it.</summary>
public sealed class ServerClock
{
    /// <summary>How far the clock runs ahead, for tests.</summary>
    public TimeSpan Ahead { get; set; }

    public DateTimeOffset Now => DateTimeOffset.UtcNow + Ahead;

    public long Milliseconds => Now.ToUnixTimeMilliseconds();

    public long Seconds => Now.ToUnixTimeSeconds();
}
