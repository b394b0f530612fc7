using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Profiles;

/// <summary>Reports a player's bad behaviour to the people who run the game.</summary>
public sealed class ReportUser : HttpRequest<UserReported>
{
    public static readonly IReadOnlyList<string> Reasons = ["OFFENSIVE_NICKNAME", "OFFENSIVE_AVATAR", "FOUL_LANGUAGE", "HARASSMENT", "SPAM"];

    public long ReportedUserId;
    public string Reason = "";

    /// <summary>The number of the table where it happened; empty if it didn't happen at a table.</summary>
    public string GameId = "";

    public override string Path => "user/report-user";

    protected override void Fields(JsonKeys keys)
    {
        ReportedUserId = keys.Long("reportedUserId", ReportedUserId);
        Reason = keys.Text("reason", Reason);
        GameId = keys.Text("gameId", GameId);
    }
}

public sealed class UserReported : HttpResult
{
    public override string Name => "ReportUser";

    protected override void Fields(JsonKeys keys) { }
}
