using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Community;

public sealed class CommunitySearchRequestData : HttpRequest<CommunitySearchResponseData>
{
    public override string Path => "team/search";

    /// <summary>If the server refuses the search, the list of clubs says so.</summary>
    public override Delivery Delivery { get; } = new() { IsReport = true };

    /// <summary>A part of the club's name. Capital letters and accents make no difference.</summary>
    public string Name = "";

    /// <summary>The location where the clubs are at home. The first location of the list stands for all locations.</summary>
    public int LocationId;
    public int MinMemberCount = 1;
    public int MaxMemberCount = int.MaxValue;

    /// <summary>
    /// Whether to return only clubs that would accept the player or their request to join. It doesn't matter whether the player is in
    /// another club.
    /// </summary>
    public bool OnlyEligibleTeams;

    protected override void Fields(JsonKeys keys)
    {
        Name = keys.Text("name", Name);
        LocationId = keys.Int("locationId", LocationId);
        MinMemberCount = keys.Int("minMemberCount", MinMemberCount);
        MaxMemberCount = keys.Int("maxMemberCount", MaxMemberCount);
        OnlyEligibleTeams = keys.Bool("onlyEligibleTeams", OnlyEligibleTeams);
    }
}

public sealed class CommunitySearchResponseData : HttpResult
{
    public override string Name => "TeamSearch";

    public IReadOnlyList<SearchedCommunity> Communities = [];

    /// <summary>
    /// Set if the player has searched for clubs that accept them, but has left so many clubs lately that none does. Otherwise empty.
    /// </summary>
    public string Reason = "";

    protected override void Fields(JsonKeys keys)
    {
        Communities = keys.List("teams", Communities);
        Reason = keys.Text("reason", Reason, unless: "");
    }
}

/// <summary>A club in the results of a search, without the list of its members.</summary>
public sealed class SearchedCommunity : HttpRecord
{
    public int CommunityId;
    public string Name = "";
    public CommunityType CommunityType;
    public int MinimumLevel;
    public long MinimumChips;
    public int MaximumMembers;
    public int MemberCount;

    /// <summary>The chips of all members together.</summary>
    public long TotalChips;
    public CommunityBadge Badge = new();

    public bool IsFull => MemberCount >= MaximumMembers;

    protected override void Fields(JsonKeys keys)
    {
        CommunityId = keys.Int("teamId", CommunityId);
        Name = keys.ClubName("name", Name);
        CommunityType = CommunityEnums.TypeOf(keys.Int("type", (int)CommunityType));
        MinimumLevel = keys.Int("minLevel", MinimumLevel);
        MinimumChips = keys.Long("minChips", MinimumChips);
        MaximumMembers = keys.Int("maxMembers", MaximumMembers);
        MemberCount = keys.Int("memberCount", MemberCount);
        TotalChips = keys.Long("chips", TotalChips);
        Badge = keys.Record("badge", Badge) ?? new();
    }
}

public sealed class CommunityGetProfileRequestData : HttpRequest<CommunityGetProfileResponseData>
{
    public override string Path => "team/get-profile";

    public int CommunityId;

    protected override void Fields(JsonKeys keys)
    {
        CommunityId = keys.Int("teamId", CommunityId);
        keys.Bool("withMemberContribution", true);
        keys.Bool("withTeamRank", true);
    }
}

public sealed class CommunityGetProfileResponseData : HttpResult
{
    public override string Name => "TeamGetProfile";

    /// <summary>Null if the club no longer exists.</summary>
    public CommunityData? Community;

    protected override void Fields(JsonKeys keys)
    {
        Community = keys.Record("team", Community);
        // Some servers send an empty club.
        if (Community is { CommunityId: < 1 }) Community = null;
    }
}
