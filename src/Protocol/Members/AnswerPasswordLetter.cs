using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>Whether the player himself has asked for the new password to his account. His letter opens at once, or never.</summary>
public sealed class AnswerPasswordLetter : HttpRequest<PasswordLetterAnswered>
{
    public bool WasMe;

    public override string Path => "user/answer-password-letter";

    protected override void Fields(JsonKeys keys) => WasMe = keys.Bool("wasMe", WasMe);
}

public sealed class PasswordLetterAnswered : HttpResult
{
    public bool Success;

    public override string Name => "AnswerPasswordLetter";

    protected override void Fields(JsonKeys keys) => Success = keys.Bool("success", Success);
}
