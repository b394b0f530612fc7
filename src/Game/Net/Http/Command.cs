using System.Text.Json;

namespace Quillfern.Game.Net.Http;

/// <summary>A command that waits for its reply. Its text is fixed when it is queued, so that a repeat is the same to the letter.</summary>
internal abstract class Command(string path, int id, string text, TimeSpan limit, string? answer)
{
    /// <summary>Asked for again by their senders, who have more patience than the player.</summary>
    private static readonly string[] m_Silent = ["/do-kafka-event.json", "/catch-up.json", "/leave-game.json"];

    /// <summary>Sent by the game itself, or beside what the player does.</summary>
    private static readonly string[] m_Unasked =
    [
        .. m_Silent, "/set-push-device-id.json", "/mark-seen.json", "/register-purchase.json", "/end-tutorial.json", "/check-for-offers.json",
        "/get-notifications.json", "/announcement/get-list.json", "/get-current-promotions.json",
    ];

    private static readonly string[] m_Reported = [.. m_Unasked, "/log-payment.json", "/tower/get-config.json"];

    /// <summary>The name of its own result. Null where several may come.</summary>
    public string? Answer { get; } = answer;

    public string Path { get; } = path;
    public int Id { get; } = id;
    public string Text { get; } = text;
    public TimeSpan Limit { get; } = limit;

    /// <summary>Tells how the player stands, as it was when that was asked: whatever is told meanwhile is newer.</summary>
    public bool TellsStanding { get; } = path.EndsWith("/catch-up.json", StringComparison.Ordinal);

    /// <summary>Doesn't wait for its turn, and nothing waits for it.</summary>
    public bool Overtakes => TellsStanding || Path.Contains("heartbeat", StringComparison.Ordinal);

    /// <summary>Something newer has been told since the command was sent.</summary>
    public bool IsOutdated { get; set; }

    /// <summary>Nobody needs to hear that the command has failed: its sender keeps it for another time.</summary>
    public bool FailsInSilence { get; } = Array.Exists(m_Silent, silent => path.EndsWith(silent, StringComparison.Ordinal));

    /// <summary>The player has asked for something and waits for it: he is told what keeps it away.</summary>
    public bool IsAwaited { get; } = !Array.Exists(m_Unasked, unasked => path.EndsWith(unasked, StringComparison.Ordinal));

    /// <summary>Whoever has sent the command tells the player of a refusal, if at all.</summary>
    public bool IsReport { get; } = Array.Exists(m_Reported, reported => path.EndsWith(reported, StringComparison.Ordinal));

    public bool IsSent { get; set; }

    /// <summary>Made so far.</summary>
    public int Retries { get; set; }

    /// <summary>Reads the own result. Called away from the game thread.</summary>
    public abstract object? Read(JsonElement result);

    /// <summary>Ends the caller's wait. A second end is ignored.</summary>
    public abstract void End(ReplyKind kind, object? value = null, ErrorMessageObject? error = null);
}

internal sealed class Command<T>(string path, int id, string text, TimeSpan limit, Func<JsonElement, T> read, string? answer) : Command(path, id, text, limit, answer)
    where T : class
{
    private readonly TaskCompletionSource<Reply<T>> m_Reply = new();

    public Task<Reply<T>> Reply => m_Reply.Task;

    public override object Read(JsonElement result) => read(result);

    public override void End(ReplyKind kind, object? value, ErrorMessageObject? error) =>
        m_Reply.TrySetResult(new Reply<T>(kind, value as T, error));
}
