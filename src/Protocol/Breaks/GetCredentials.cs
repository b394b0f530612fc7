using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Breaks;

/// <summary>
/// Asks for the credentials by which the service for breaks recognises the player. There, players can lock themselves out of the game for
/// some time.
/// </summary>
public sealed class GetCredentials : HttpRequest<CredentialsResult>
{
    public string Platform = "";
    public int ClientType;

    public override string Path => "user/get-credentials-jwt";

    protected override void Fields(JsonKeys keys)
    {
        Platform = keys.Text("platform", Platform);
        ClientType = keys.Int("clientType", ClientType);
    }
}

public sealed class CredentialsResult : HttpResult
{
    /// <summary>Proves who the player is. Expires after a day.</summary>
    public string Token = "";
    public string AppKey = "";

    public override string Name => "GetCredentialsJwt";

    protected override void Fields(JsonKeys keys)
    {
        Token = keys.Text("token", Token);
        AppKey = keys.Text("appKey", AppKey);
    }
}

/// <summary>
/// The player has begun a break in the browser while the game is open. Sent with each answer to <c>user/catch-up</c> until the break ends.
/// </summary>
public sealed class BreakBegun : HttpResult
{
    /// <summary>The end of the break, in server seconds.</summary>
    public long Until;

    public override string Name => "BreakBegun";

    protected override void Fields(JsonKeys keys) => Until = keys.Long("until", Until);
}

/// <summary>Asks the service for breaks whether a player takes one. The answer is a <see cref="BreakStatus"/>.</summary>
public sealed class BreakQuestion : HttpRecord
{
    /// <inheritdoc cref="CredentialsResult.Token"/>
    public string Token = "";

    protected override void Fields(JsonKeys keys) => Token = keys.Text("userDataToken", Token);
}

/// <summary>What the service for breaks answers about a player.</summary>
public sealed class BreakStatus : HttpRecord
{
    public const string BANNED = "SELF_EXCLUSION_BANNED";

    /// <summary><see cref="BANNED"/> during a break, otherwise any other word.</summary>
    public string Status = "";

    /// <summary>The end of the break, in server seconds; 0 if unknown.</summary>
    public long Until;

    protected override void Fields(JsonKeys keys) => keys.Inside("user", user =>
    {
        Status = user.Text("status", Status);
        Until = user.Long("until", Until);
    });
}
