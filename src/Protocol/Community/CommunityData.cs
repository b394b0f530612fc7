using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Community;

public enum CommunityType
{
    /// <summary>Players who meet the conditions can join without asking.</summary>
    Open,

    /// <summary>Players can ask to join. The founder or a manager decides.</summary>
    InviteOnly,

    /// <summary>Only invited players can join.</summary>
    Closed,
}

/// <summary>The rank of a member, which decides what they may do. A lower number is a higher rank.</summary>
public enum RankType
{
    Founder,
    Manager,
    Member,
    Rookie,
}

internal static class CommunityEnums
{
    /// <summary>Returns the type that a server has sent as a number. Clubs of unknown types count as open.</summary>
    public static CommunityType TypeOf(int type) => Enum.IsDefined((CommunityType)type) ? (CommunityType)type : CommunityType.Open;

    /// <summary>Returns the rank that a server has sent as a number. Unknown ranks count as the lowest one.</summary>
    public static RankType RankOf(int rank) => Enum.IsDefined((RankType)rank) ? (RankType)rank : RankType.Rookie;
}

/// <summary>A club with all its members.</summary>
public sealed class CommunityData : HttpRecord
{
    /// <summary>The club's number, from 1 on.</summary>
    public int CommunityId;

    /// <summary>Players can write the name and the description themselves, so labels must never read them as markup.</summary>
    public string Name = "";
    public string Description = "";

    /// <summary>The key of the translated description; empty if a player has written it.</summary>
    public string DescriptionKey = "";
    public CommunityType CommunityType;
    public int MinimumLevel;
    public long MinimumChips;
    public int MaximumMembers;
    public int LocationId;
    public CommunityBadge Badge = new();
    public List<CommunityMember> Members = [];

    /// <summary>The club's place among all clubs this week, from 1 on; 0 if unknown. Places are sent from 0 on.</summary>
    public int CommunityRank;

    /// <summary>The club's points of this week, with those of members who have left since.</summary>
    public int TotalContribution;
    public IReadOnlyList<CommunityLeaderboardTrophy> Trophies = [];

    public long TotalChips => Members.Sum(static member => member.Chips);

    public CommunityMember? GetMember(int userId) => Members.Find(member => member.UserId == userId);

    /// <summary>Adds a new member, or replaces the data of a known one.</summary>
    public void UpdateMember(CommunityMember member)
    {
        var index = Members.FindIndex(known => known.UserId == member.UserId);
        if (index < 0) Members.Add(member);
        else Members[index] = member;
    }

    public void RemoveMember(int userId) => Members.RemoveAll(member => member.UserId == userId);

    /// <summary>
    /// The member who has earned the most points this week; null while nobody has earned any. Of several, it is the same one in every game,
    /// whatever the order of the members.
    /// </summary>
    public CommunityMember? MostValuable => Members.MaxBy(static member => (member.Contribution, -member.UserId)) is { Contribution: > 0 } best ? best : null;

    protected override void Fields(JsonKeys keys)
    {
        CommunityId = keys.Int("teamId", CommunityId);
        Name = keys.ClubName("name", Name);
        Description = keys.Text("description", Description);
        DescriptionKey = keys.Text("descriptionKey", DescriptionKey, unless: "");
        CommunityType = CommunityEnums.TypeOf(keys.Int("type", (int)CommunityType));
        MinimumLevel = keys.Int("minLevel", MinimumLevel);
        MinimumChips = keys.Long("minChips", MinimumChips);
        MaximumMembers = keys.Int("maxMembers", MaximumMembers);
        LocationId = keys.Int("locationId", LocationId);
        Badge = keys.Record("badge", Badge) ?? new();
        Members = [.. keys.List("members", Members)];
        CommunityRank = keys.Int("teamRank", CommunityRank - 1) + 1;
        var sum = Members.Sum(static member => (long)member.Contribution);
        TotalContribution = keys.Int("totalContribution", Math.Max(TotalContribution, (int)Math.Min(int.MaxValue, sum)));
        Trophies = keys.List("trophies", Trophies);
    }
}

/// <summary>How many times a club has won a certain rosette at the end of a week.</summary>
public sealed class CommunityLeaderboardTrophy : HttpRecord
{
    public string TrophyKey = "";
    public int Amount;

    protected override void Fields(JsonKeys keys)
    {
        TrophyKey = keys.Text("trophyKey", TrophyKey);
        Amount = keys.Int("amount", Amount);
    }
}

public sealed class CommunityMember : HttpRecord
{
    public int UserId;
    public string Name = "";
    public RankType Rank = RankType.Rookie;
    public int Level;
    public long Chips;
    public int AvatarId = -1;
    public string AvatarUrl = "";

    /// <summary>The points that the member has earned this week.</summary>
    public int Contribution;

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        Name = keys.Name("nickname", Name);
        Rank = CommunityEnums.RankOf(keys.Int("memberRank", (int)Rank));
        Level = keys.Int("level", Level);
        Chips = keys.Long("chips", Chips);
        AvatarId = keys.Int("avatarId", AvatarId);
        AvatarUrl = Portraits.AddressOf(keys.Text("avatarImageUrl", AvatarUrl), AvatarId);
        Contribution = keys.Int("contribution", Contribution);
    }
}
