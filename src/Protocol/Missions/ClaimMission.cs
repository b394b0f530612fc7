using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

public sealed class ClaimMission : HttpRequest<MissionClaimed>
{
    public int MissionId;

    /// <summary>The hunt to which the mission belongs; 0 for none.</summary>
    public int GameEventId;

    public override string Path => "mission/claim";

    protected override void Fields(JsonKeys keys) =>
        (MissionId, GameEventId) = (keys.Int("missionId", MissionId), keys.Int("gameEventId", GameEventId, unless: 0));
}

public sealed class MissionClaimed : HttpResult
{
    public const string ALREADY_CLAIMED = "mission_already_claimed";
    public const string NOT_COMPLETED = "mission_not_completed";
    public const string LEVEL_TOO_LOW = "mission_level_too_low";
    public const string NOT_FOUND = "mission_not_found";

    public int MissionId;
    public bool Success;

    /// <summary>The reason why the claim was refused; empty if it wasn't.</summary>
    public string Message = "";

    /// <summary>The rewards that the player has received. They can be higher than those in the list of missions.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    public override string Name => "MissionClaim";

    protected override void Fields(JsonKeys keys)
    {
        MissionId = keys.Int("missionId", MissionId);
        Success = keys.Bool("success", Success);
        Message = keys.Text("message", Message);
        Rewards = keys.List("rewards", Rewards);
    }
}
