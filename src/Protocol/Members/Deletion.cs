using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>Asks for the end of the player's account, which comes after some days in which he can still change his mind.</summary>
public sealed class RequestAccountDeletion : HttpRequest<AccountDeletionRequested>
{
    public override string Path => "user/request-account-deletion";
}

public sealed class AccountDeletionRequested : HttpResult
{
    public bool Success;

    /// <summary>Server seconds; 0 when the server doesn't tell.</summary>
    public long DeletedAt;

    public override string Name => "RequestAccountDeletion";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        DeletedAt = keys.Long("deletedAt", DeletedAt);
    }
}

public sealed class CancelAccountDeletion : HttpRequest<AccountDeletionCancelled>
{
    public override string Path => "user/cancel-account-deletion";
}

public sealed class AccountDeletionCancelled : HttpResult
{
    public bool Success;

    public override string Name => "CancelAccountDeletion";

    protected override void Fields(JsonKeys keys) => Success = keys.Bool("success", Success);
}
