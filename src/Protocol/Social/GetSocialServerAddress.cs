using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Social;

/// <summary>
/// Asks for the address of the social connection. Clients need this request only if the address in the game data is empty.
/// </summary>
public sealed class GetSocialServerAddress : HttpRequest<SocialServerAddressResult>
{
    public override string Path => "smartfox/get-social-server-address";
    public override Delivery Delivery => Delivery.Aside;
}

public sealed class SocialServerAddressResult : HttpResult
{
    public SocialServerStatus? Server;

    public override string Name => "GetSocialServerAddress";

    protected override void Fields(JsonKeys keys) => Server = keys.Record("socialServerStatus", Server);
}

public sealed class SocialServerStatus : HttpRecord
{
    /// <summary>The host of the social connection; empty if there is none at the moment.</summary>
    public string Address = "";
    public int Port = ServerPorts.TABLES;

    /// <summary>Always "online" from this server.</summary>
    public string Status = "";

    protected override void Fields(JsonKeys keys)
    {
        Address = keys.Text("dns", Address);
        Port = keys.Int("port", Port, unless: ServerPorts.TABLES);
        Status = keys.Text("status", Status);
    }
}
