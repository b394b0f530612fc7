using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Missions;

/// <summary>Asks for all manias. A mania is a group of missions about one game, and lasts for some days.</summary>
public sealed class GetManiaMissions : HttpRequest<ManiaMissionsResult>
{
    public override string Path => "mission/get-list";
}

public sealed class ManiaMissionsResult : MissionsResult
{
    public IReadOnlyList<MissionGroup> MissionGroups = [];

    /// <summary>For each keyword, the types of tables where missions with this keyword count. This applies to hunts, too.</summary>
    public IReadOnlyList<MissionKeywordData> Keywords = [];

    public override string Name => "MissionGetList";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        MissionGroups = keys.List("missionGroups", MissionGroups);
        Keywords = keys.List("keywords", Keywords);
    }
}

/// <summary>The types of tables where missions with a certain keyword count.</summary>
public sealed class MissionKeywordData : HttpRecord
{
    /// <summary>What missions count: one of <see cref="MissionKeywords"/>.</summary>
    public string Keyword = "";

    /// <summary>Types of tables, from <see cref="Lobby.SaloonTypes"/>.</summary>
    public IReadOnlyList<string> SaloonTypes = [];

    protected override void Fields(JsonKeys keys) => (Keyword, SaloonTypes) = (keys.Text("keyword", Keyword), keys.Texts("saloonTypes", SaloonTypes));
}

/// <summary>A mania. Missions refer to it by its number.</summary>
public sealed class MissionGroup : HttpRecord
{
    /// <summary>The value of <see cref="ActionFunction"/> for groups that aren't shown.</summary>
    public const string SHOW_NONE = "show_none";

    public int GroupId;
    public string LanguageKey = "";
    public string BannerImage = "";
    public int BannerImageId;
    public string ActionText = "";

    /// <summary>The name of the destination to which the group's button leads.</summary>
    public string ActionFunction = "";

    protected override void Fields(JsonKeys keys)
    {
        GroupId = keys.Int("groupId", GroupId);
        LanguageKey = keys.Text("languageKey", LanguageKey);
        BannerImage = keys.Text("bannerImage", BannerImage);
        BannerImageId = keys.Int("bannerImageId", BannerImageId);
        ActionText = keys.Text("actionText", ActionText);
        ActionFunction = keys.Text("actionFunction", ActionFunction);
    }
}
