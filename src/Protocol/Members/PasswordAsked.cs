using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>Sent to a running game when somebody has requested a new password for the player's account.</summary>
public sealed class PasswordAsked : HttpResult
{
    /// <summary>When the password was requested, in server seconds.</summary>
    public long AskedAt;

    public override string Name => "PasswordAsked";

    protected override void Fields(JsonKeys keys) => AskedAt = keys.Long("passwordAskedAt", AskedAt);
}

/// <summary>Withdraws the letter with the link to a new password, because somebody else has requested it.</summary>
public sealed class WithdrawPasswordLetter : HttpRequest<PasswordLetterWithdrawn>
{
    public override string Path => "user/withdraw-password-letter";

    protected override void Fields(JsonKeys keys) { }
}

public sealed class PasswordLetterWithdrawn : HttpResult
{
    public override string Name => "WithdrawPasswordLetter";

    protected override void Fields(JsonKeys keys) { }
}
