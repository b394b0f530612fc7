using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>A task with a reward. No other mission ever gets the same number.</summary>
public sealed class Mission : HttpRecord
{
    public int MissionId = -1;

    /// <summary>The list to which the mission belongs: one of <see cref="MissionTypes"/>.</summary>
    public string MissionType = "";

    /// <summary>The keys of the mission's texts. In these texts, {[AMOUNT]} is the target.</summary>
    public string Title = "";
    public string Description = "";

    /// <summary>The mania to which the mission belongs; 0 for none.</summary>
    public int GroupId;

    public int Level = 1;
    public long Progress;
    public long Target = 1;

    /// <summary>What the mission counts: one of <see cref="MissionKeywords"/>.</summary>
    public string Keyword = "";

    /// <summary>
    /// Limits what the mission counts, such as to one difficulty of the tower, by its number. Empty if the keyword says everything.
    /// </summary>
    public string KeywordValue = "";

    public bool IsClaimed;

    /// <summary>The kinds of tables where the mission counts. Empty if it counts at every table that fits its keyword.</summary>
    public IReadOnlyList<int> TemplateIds = [];
    public int DisplayOrder;

    /// <summary>The mission's place in its mania, from 1. Not sent: it follows from the order of the missions.</summary>
    public int ManiaID;

    /// <summary>When the mission begins and ends, in server seconds. Both are 0 for a gift that never expires.</summary>
    public long StartTime;
    public long EndTime;

    public IReadOnlyList<Prize> Rewards = [];

    public bool IsAdvert => MissionType == MissionTypes.ADVERT;

    /// <summary>Whether the player has done what the mission asks. Missions for adverts are claimed as soon as they are done.</summary>
    public bool IsDone => IsAdvert ? IsClaimed : Progress >= Target;
    public bool IsClaimable => IsDone && !IsClaimed;

    protected override void Fields(JsonKeys keys)
    {
        MissionId = keys.Int("missionId", MissionId);
        MissionType = keys.Text("missionType", MissionType);
        Title = keys.Text("title", Title);
        Description = keys.Text("description", Description);
        GroupId = keys.Int("groupId", GroupId, unless: 0);
        Level = keys.Int("level", Level);
        Progress = keys.Long("progress", Progress);
        Target = keys.Long("target", Target);
        Keyword = keys.Text("keyword", Keyword);
        KeywordValue = keys.Text("keywordValue", KeywordValue, unless: "");
        IsClaimed = keys.Bool("isClaimed", IsClaimed);
        TemplateIds = keys.Ints("templateIds", TemplateIds);
        DisplayOrder = keys.Int("displayOrder", DisplayOrder);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        Rewards = keys.List("rewards", Rewards);
    }
}
