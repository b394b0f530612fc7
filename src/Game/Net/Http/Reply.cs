namespace Quillfern.Game.Net.Http;

/// <summary>The four ways in which every call ends.</summary>
public enum ReplyKind
{
    /// <summary>The command's own result has come and been read.</summary>
    Result,

    /// <summary>The server has refused it.</summary>
    Refused,

    /// <summary>The command is done and has no result, or none that can be read.</summary>
    Empty,

    /// <summary>Nothing came, in spite of all repeats, or the game was restarted meanwhile.</summary>
    GaveUp,
}

/// <summary>What a caller gets. <see cref="Value"/> is there exactly when the kind is <see cref="ReplyKind.Result"/>.</summary>
public sealed record Reply<T>(ReplyKind Kind, T? Value = null, ErrorMessageObject? Error = null) where T : class
{
    /// <summary>The server has had its say. What it didn't send stays away, and there is no use in waiting for it.</summary>
    public bool IsAnswered => Kind != ReplyKind.GaveUp;

    /// <summary>Nothing has come of it, and the player has been told why: a refusal has its own words, and so has a lost line.</summary>
    public bool HasToldWhy => Kind is ReplyKind.Refused or ReplyKind.GaveUp;

    public bool IsResult(out T value)
    {
        value = Value!;
        return Kind == ReplyKind.Result;
    }
}
