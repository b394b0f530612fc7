using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

/// <summary>
/// A command that waits for its reply. When it is repeated, it has the same number and exactly the same text, unless it has been renewed.
/// </summary>
/// <param name="write">Creates the text, with a new number.</param>
internal abstract class Command(string path, Func<(int Id, string Text)> write, TimeSpan limit, string? answer, Delivery delivery)
{
    private (int Id, string Text) m_Request = write();

    /// <summary>Name of the result that answers this command. Null if results with different names may answer it.</summary>
    public string? Answer { get; } = answer;

    public string Path { get; } = path;
    public int Id => m_Request.Id;
    public string Text => m_Request.Text;
    public TimeSpan Limit { get; } = limit;
    public Delivery Delivery { get; } = delivery;

    /// <summary>
    /// Whether the reply to another command has arrived since this one was sent. The reply to this command may then describe an older state
    /// of the player. Replies to commands that overtake others don't count.
    /// </summary>
    public bool IsOutdated { get; set; }

    public bool IsSent { get; set; }

    /// <summary>Number of repeats so far.</summary>
    public int Retries { get; set; }

    /// <inheritdoc cref="Reply{T}.IsUnknown"/>
    public bool IsUnknown { get; set; }

    /// <summary>
    /// Gives the command a new number and text, so that the server carries it out again. If a command is only repeated, the server repeats its
    /// first answer.
    /// </summary>
    public void Renew() => m_Request = write();

    /// <summary>Reads the command's own result. Called outside the game thread.</summary>
    public abstract object? Read(JsonElement result);

    /// <summary>Ends the caller's wait. A second call is ignored.</summary>
    public abstract void End(ReplyKind kind, object? value = null, ErrorMessageObject? error = null);
}

internal sealed class Command<T>(
    string path, Func<(int Id, string Text)> write, TimeSpan limit, Func<JsonElement, T> read, string? answer, Delivery delivery)
    : Command(path, write, limit, answer, delivery) where T : class
{
    private readonly TaskCompletionSource<Reply<T>> m_Reply = new();

    public Task<Reply<T>> Reply => m_Reply.Task;

    public override object Read(JsonElement result) => read(result);

    public override void End(ReplyKind kind, object? value, ErrorMessageObject? error) =>
        m_Reply.TrySetResult(new Reply<T>(kind, value as T, error) { IsUnknown = IsUnknown });
}
