using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Community;

/// <summary>The part of the game data or of a player's profile that is about their club. Without a club, only the number is sent.</summary>
public sealed class ClubOfPlayer : HttpRecord
{
    /// <summary>The club's number; -1 for none.</summary>
    public int Id = -1;
    public string Name = "";
    public CommunityBadge? Badge;

    /// <summary>The club's place among all clubs this week, from 1 on; 0 if unknown. Places are sent from 0 on.</summary>
    public int Rank;

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user =>
    {
        Id = user.Int("teamId", Id);
        Name = user.ClubName("teamName", Name, unless: "");
        Badge = user.Record("communityBadge", Badge);
        Rank = user.Int("teamRank", Rank - 1, unless: -1) + 1;
    });
}

/// <summary>What a player did for their club in the last week of the fair. Missing if they earned no points.</summary>
public sealed class LastWeekOfPlayer : HttpRecord
{
    /// <summary>The name of the member for this record, which this server sends beside the profile and not in it.</summary>
    public const string KEY = "lastWeekCommunityResults";

    /// <summary>The item number of the chest that the player earned; -1 for none.</summary>
    public int ItemId = -1;

    /// <summary>Whether nobody in the club earned more points.</summary>
    public bool IsMvp;
    public int Points;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        IsMvp = keys.Bool("isMvp", IsMvp);
        Points = keys.Int("personalContribution", Points);
    }
}
