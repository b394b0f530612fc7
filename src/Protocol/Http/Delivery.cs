namespace Quillfern.Protocol.Http;

/// <summary>How the game sends a request, and what it does when that fails.</summary>
public sealed record Delivery
{
    /// <summary>The player has asked for something and waits for it: he is told what keeps it away.</summary>
    public static readonly Delivery Awaited = new();

    /// <summary>Sent by the game itself, or beside what the player does.</summary>
    public static readonly Delivery Aside = new() { IsAwaited = false, IsReport = true };

    /// <summary>Nobody needs to hear that it has failed: its sender keeps it for another time, and has more patience than the player.</summary>
    public static readonly Delivery Kept = Aside with { FailsInSilence = true };

    public bool IsAwaited { get; init; } = true;

    /// <summary>Whoever has sent it tells the player of a refusal, if at all.</summary>
    public bool IsReport { get; init; }

    public bool FailsInSilence { get; init; }

    /// <summary>Doesn't wait for its turn, and nothing waits for it.</summary>
    public bool Overtakes { get; init; }

    /// <summary>Tells how the player stands, as it was when that was asked: whatever is told meanwhile is newer.</summary>
    public bool TellsStanding { get; init; }

    /// <summary>A late answer is no refusal: it comes with the next attempt, and nothing is done twice.</summary>
    public int RetriesAfterTimeOut { get; init; } = 2;
}
