namespace Quillfern.Protocol.Http;

/// <summary>How the game sends a request, and what it does when that fails.</summary>
public sealed record Delivery
{
    /// <summary>For requests whose answer the player waits for. If they fail, the player is informed.</summary>
    public static readonly Delivery Awaited = new();

    /// <summary>For requests that the game sends by itself, while the player does something else.</summary>
    public static readonly Delivery Aside = new() { IsAwaited = false, IsReport = true };

    /// <summary>For requests that can fail in silence, because their sender repeats them later.</summary>
    public static readonly Delivery Kept = Aside with { FailsInSilence = true };

    public bool IsAwaited { get; init; } = true;

    /// <summary>Whether the sender of the request decides if the player is informed of a refusal.</summary>
    public bool IsReport { get; init; }

    public bool FailsInSilence { get; init; }

    /// <summary>Whether the request is sent at once, and others don't wait for its answer.</summary>
    public bool Overtakes { get; init; }

    /// <summary>
    /// Whether the answer describes the player's state at the time of the request, so that other messages received since then are newer.
    /// </summary>
    public bool TellsStanding { get; init; }

    /// <summary>
    /// How often the request is sent again after a time-out. The server carries it out only once, and the next attempt gets the answer.
    /// </summary>
    public int RetriesAfterTimeOut { get; init; } = 2;
}
