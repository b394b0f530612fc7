using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

/// <summary>How a call has ended.</summary>
public enum ReplyKind
{
    /// <summary>The command's own result has arrived and been read.</summary>
    Result,

    /// <summary>The server has refused the command.</summary>
    Refused,

    /// <summary>The server has answered the command, but without a result that can be read.</summary>
    Empty,

    /// <summary>There is no usable reply, the reply is out of date, or the game has restarted.</summary>
    GaveUp,
}

/// <summary>The reply that a caller gets. <see cref="Value"/> is set exactly when the kind is <see cref="ReplyKind.Result"/>.</summary>
public sealed record Reply<T>(ReplyKind Kind, T? Value = null, ErrorMessageObject? Error = null) where T : class
{
    /// <summary>
    /// Whether the server has answered, even if only with a refusal or without a result. The caller then needn't ask again.
    /// </summary>
    public bool IsAnswered => Kind != ReplyKind.GaveUp;

    /// <summary>Whether the server doesn't have this command, so that asking again is useless.</summary>
    public bool IsUnknown { get; init; }

    /// <summary>
    /// Whether there is no result, but a player who waits for it already knows why: refusals and connection problems show their own
    /// messages.
    /// </summary>
    public bool IsExplained => Kind is ReplyKind.Refused or ReplyKind.GaveUp;

    public bool IsResult(out T value)
    {
        value = Value!;
        return Kind == ReplyKind.Result;
    }
}
