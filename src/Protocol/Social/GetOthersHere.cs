using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Social;

/// <summary>Asks who else is playing on this server, so that the player whose game runs it knows whom they would send home.</summary>
public sealed class GetOthersHere : HttpRequest<OthersHereResult>
{
    public override string Path => "user/get-others-here";
    public override Delivery Delivery { get; } = Delivery.Kept with { Overtakes = true };
}

public sealed class OthersHereResult : HttpResult
{
    /// <summary>The names of all other players who are online, without villagers.</summary>
    public IReadOnlyList<string> Names = [];

    public override string Name => "GetOthersHere";

    protected override void Fields(JsonKeys keys) => Names = keys.Texts("names", Names);
}
