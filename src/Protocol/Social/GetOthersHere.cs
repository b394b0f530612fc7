using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Social;

/// <summary>
/// Asks who else is playing on this server. If the player's own game runs the server, closing it disconnects these players, so the game
/// warns the player first.
/// </summary>
public sealed class GetOthersHere : HttpRequest<OthersHereResult>
{
    public override string Path => "user/get-others-here";
    public override Delivery Delivery { get; } = Delivery.Kept with { Overtakes = true };
}

public sealed class OthersHereResult : HttpResult
{
    /// <summary>The names of all other people whose social connection is open. Villagers, whom the server plays, aren't included.</summary>
    public IReadOnlyList<string> Names = [];

    public override string Name => "GetOthersHere";

    protected override void Fields(JsonKeys keys) => Names = keys.Texts("names", Names);
}
