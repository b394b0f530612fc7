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

    /// <summary>Joins the groups in which leaderboards can be sent. The server sends all of them in one group.</summary>
    protected override void Fields(JsonKeys keys)
    {
        var groups = keys.List("leaderBoard", [new Group { Leaderboards = Leaderboards }]);
        Leaderboards = [.. groups.SelectMany(static group => group.Leaderboards)];
    }

    private sealed class Group : HttpRecord
    {
        public IReadOnlyList<Leaderboard> Leaderboards = [];

        protected override void Fields(JsonKeys keys) => Leaderboards = keys.List("leaderboards", Leaderboards);
    }
}
