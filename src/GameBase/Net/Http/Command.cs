using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Net.Http;

/// <summary>A command that waits for its reply. Its text is created once, so that a repeated command sends exactly the same text.</summary>
internal abstract class Command(string path, int id, string text, TimeSpan limit, string? answer, Delivery delivery)
{
    /// <summary>Name of the result that answers this command. Null if results with different names may answer it.</summary>
    public string? Answer { get; } = answer;

    public string Path { get; } = path;
    public int Id { get; } = id;
    public string Text { get; } = text;
    public TimeSpan Limit { get; } = limit;
    public Delivery Delivery { get; } = delivery;

    /// <summary>
    /// Whether the reply to another command has arrived since this one was queued. The reply to this command may then describe an older
    /// state of the player. Replies to commands that overtake others don't count.
    /// </summary>
    public bool IsOutdated { get; set; }

    public bool IsSent { get; set; }

    /// <summary>Number of repeats so far.</summary>
    public int Retries { get; set; }

    /// <summary>Reads the command's own result. Called outside the game thread.</summary>
    public abstract object? Read(JsonElement result);

    /// <summary>Ends the caller's wait. A second call is ignored.</summary>
    public abstract void End(ReplyKind kind, object? value = null, ErrorMessageObject? error = null);
}

internal sealed class Command<T>(string path, int id, string text, TimeSpan limit, Func<JsonElement, T> read, string? answer, Delivery delivery)
    : Command(path, id, text, limit, answer, delivery) where T : class
{
    private readonly TaskCompletionSource<Reply<T>> m_Reply = new();

    public Task<Reply<T>> Reply => m_Reply.Task;

    public override object Read(JsonElement result) => read(result);

    public override void End(ReplyKind kind, object? value, ErrorMessageObject? error) =>
        m_Reply.TrySetResult(new Reply<T>(kind, value as T, error));
}
