using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>Comes while the game is open, when somebody has asked for a new password to the player's account.</summary>
public sealed class PasswordAsked : HttpResult
{
    /// <summary>Server seconds.</summary>
    public long AskedAt;

    public override string Name => "PasswordAsked";

    protected override void Fields(JsonKeys keys) => AskedAt = keys.Long("passwordAskedAt", AskedAt);
}

/// <summary>Whether the player himself has asked for the new password to his account.</summary>
public sealed class AnswerPasswordLetter : HttpRequest<PasswordLetterAnswered>
{
    public bool WasMe;

    public override string Path => "user/answer-password-letter";

    protected override void Fields(JsonKeys keys) => WasMe = keys.Bool("wasMe", WasMe);
}

public sealed class PasswordLetterAnswered : HttpResult
{
    public bool Success;

    /// <summary>Server seconds, for a letter that stays closed until then: anybody could have said yes. 0 for one that is open, or withdrawn.</summary>
    public long OpensAt;

    public override string Name => "AnswerPasswordLetter";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        OpensAt = keys.Long("opensAt", OpensAt, unless: 0);
    }
}
