using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>
/// Requests that the player's account be deleted. The server waits some days before it does so, and the player can withdraw the request
/// until then.
/// </summary>
public sealed class RequestAccountDeletion : HttpRequest<AccountDeletionRequested>
{
    public override string Path => "user/request-account-deletion";
}

public sealed class AccountDeletionRequested : HttpResult
{
    public bool Success;

    /// <summary>When the account will be deleted, in server seconds; 0 if unknown.</summary>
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
