using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leaderboards;

public sealed class GetLeaderboards : HttpRequest<LeaderboardsResult>
{
    public override string Path => "leaderboard/get-leaderboards";
}

public sealed class LeaderboardsResult : HttpResult
{
    public IReadOnlyList<Leaderboard> Leaderboards = [];

    public override string Name => "getLeaderboards";

    /// <summary>Joins the groups in which leaderboards can be sent. This server sends all of them in one group.</summary>
    protected override void Fields(JsonKeys keys)
    {
        var groups = keys.List("leaderBoard", [Leaderboards], ReadGroup, static group => new JsonObject
        { ["leaderboards"] = new JsonArray([.. group.Select(static board => board.ToJson())]) });
        Leaderboards = [.. groups.SelectMany(static group => group)];
    }

    /// <summary>Reads a group: an array, or an object that has the array under one of two names.</summary>
    private static IReadOnlyList<Leaderboard> ReadGroup(JsonElement group)
    {
        IEnumerable<JsonElement> boards = group.ValueKind == JsonValueKind.Array ? group.EnumerateArray()
            : group.Array(group.Has("teamLeaderboards") ? "teamLeaderboards" : "leaderboards");
        return [.. boards.Where(static board => board.ValueKind == JsonValueKind.Object).Select(HttpRecord.Read<Leaderboard>)];
    }
}
