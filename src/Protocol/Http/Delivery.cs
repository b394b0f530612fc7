namespace Quillfern.Protocol.Http;

/// <summary>How the game sends a request, and what it does when that fails.</summary>
public sealed record Delivery
{
    /// <summary>For requests whose answer the player waits for. If such a request fails, the player is informed.</summary>
    public static readonly Delivery Awaited = new();

    /// <summary>For requests that the game sends by itself while the player does something else.</summary>
    public static readonly Delivery Aside = new() { IsAwaited = false, IsReport = true };

    /// <summary>For data that the game already has and fetches again by itself.</summary>
    public static readonly Delivery Renewal = Aside with { TellsStanding = true };

    /// <summary>For requests that may fail without a message to the player, for example because the game repeats them later.</summary>
    public static readonly Delivery Kept = Aside with { FailsInSilence = true };

    public bool IsAwaited { get; init; } = true;

    /// <summary>
    /// Whether the game leaves refusals to the code that sends the request. It still shows those that keep the player from playing on.
    /// </summary>
    public bool IsReport { get; init; }

    /// <summary>Whether the request is given up after its first failure, without a message to the player.</summary>
    public bool FailsInSilence { get; init; }

    /// <summary>
    /// Whether the request is sent immediately, even while another one is unanswered. Other requests don't wait for its answer.
    /// </summary>
    public bool Overtakes { get; init; }

    /// <summary>
    /// Whether the answer describes the player's state at the time of the request. Such an answer is ignored if the game has received newer
    /// data in the meantime. If other requests pass this one after a failure, the server carries it out anew.
    /// </summary>
    public bool TellsStanding { get; init; }

    /// <summary>
    /// How often the request is sent again after a time-out. The server carries it out only once, and answers every repetition.
    /// </summary>
    public int RetriesAfterTimeOut { get; init; } = 2;
}
