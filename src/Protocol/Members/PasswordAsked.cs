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

/// <summary>Withdraws the letter that leads to a new password for the player's account: somebody else has asked for it.</summary>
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
