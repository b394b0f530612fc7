using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>
/// Sent with each answer to <see cref="Accounts.CatchUp"/> while there is a password letter for the player's account. With such a letter, a
/// new password can be chosen.
/// </summary>
public sealed class PasswordAsked : HttpResult
{
    /// <summary>When the letter was requested, in server seconds.</summary>
    public long AskedAt;

    public override string Name => "PasswordAsked";

    protected override void Fields(JsonKeys keys) => AskedAt = keys.Long("passwordAskedAt", AskedAt);
}

/// <summary>Withdraws a password letter that somebody has requested for the player's account.</summary>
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
