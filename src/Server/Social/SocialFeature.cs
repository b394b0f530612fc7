using System.Text.Json.Nodes;
using Quillfern.Server.Accounts;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Social;

/// <summary>Opens the social line.</summary>
public sealed class SocialFeature(Services services) : Feature
{
    public override string Name => "social";

    /// <summary>For other features: <c>services.Get&lt;SocialFeature&gt;()</c>.</summary>
    public SocialLine Line { get; } = new(services);

    public override IEnumerable<IZone> Zones => [Line];

    public override void Tell(Account player, JsonObject gameData) =>
        gameData["socialServerStatus"] = new JsonObject { ["dns"] = services.Address, ["status"] = "online" };
}
