using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Protocol.Leaderboards;

/// <summary>A leaderboard, which ranks players or clubs.</summary>
public sealed class Leaderboard : HttpRecord
{
    public int ID = -1;

    /// <summary>The kind of board: one of <see cref="LeaderboardTypes"/>.</summary>
    public string Type = "";

    /// <summary>For a board that counts rings of one kind: the item number of the ring; -1 for other boards.</summary>
    public int ItemID = -1;

    /// <summary>When the board starts again from 0, in server seconds; below 1 for never.</summary>
    public long ResetTime = -1;

    /// <summary>The players or clubs, best first. If the receiver isn't among the best ones, they are added as the last entry.</summary>
    public IReadOnlyList<LeaderboardUser> Players = [];

    /// <summary>The receiver and those of their friends who have a score, ranked among themselves. Empty for a board that ranks clubs.</summary>
    public IReadOnlyList<LeaderboardUser> Friends = [];

    protected override void Fields(JsonKeys keys)
    {
        ID = keys.Int("leaderboardId", ID);
        Type = keys.Text("leaderboardType", Type);
        ItemID = keys.Int("itemId", ItemID, unless: -1);
        ResetTime = keys.Long("resetTime", ResetTime);
        Players = keys.List("players", Players);
        Friends = keys.List("friends", Friends);
        foreach (var row in Players.Concat(Friends))
        {
            row.IsMember = Type == LeaderboardTypes.COMMUNITY_POINTS_PERSONAL;
            // Rows of players may name their clubs, and the board of all time awards nothing.
            if (Type != LeaderboardTypes.COMMUNITY_POINTS) row.CommunityID = -1;
            else row.Name = EscapedNames.DecodeEncodedNonAsciiCharacters(row.Name);
            if (Type == LeaderboardTypes.ALL_TIME) row.TrophyKey = "";
        }
    }
}

/// <summary>The kinds of leaderboards.</summary>
public static class LeaderboardTypes
{
    /// <summary>The chips that players have won since they began to play.</summary>
    public const string ALL_TIME = "all_time";

    /// <summary>The points that clubs have earned in this week's fair, and those of their members.</summary>
    public const string COMMUNITY_POINTS = "team_points";
    public const string COMMUNITY_POINTS_PERSONAL = "team_points_personal";

    /// <summary>The number of rings of one kind that were won in this week, in this month, or since the beginning.</summary>
    public const string ITEM_WEEKLY = "item_weekly";
    public const string ITEM_MONTHLY = "item_monthly";
    public const string ITEM_ALL_TIME = "item_all_time";
}

/// <summary>The place of a player or a club on a board.</summary>
public sealed class LeaderboardUser : HttpRecord
{
    public int UserID = -1;

    /// <summary>The number of the club; -1 on boards that rank players.</summary>
    public int CommunityID = -1;

    /// <summary>The place on the board, from 1 on.</summary>
    public int Rank;
    public long Score;
    public string Name = "-";
    public int AvatarID = -1;
    public string AvatarURL = "";
    public LeaguePlace League = LeaguePlace.Unranked;

    /// <summary>The trophy that the player or club would win if the board ended now; empty for none.</summary>
    public string TrophyKey = "";

    /// <summary>The banner of the club, or of the club for which the player has earned the points.</summary>
    public CommunityBadge? CommunityBadge;

    /// <summary>Whether this is a player on the board of the clubs' members. Not sent, since the type of the board tells it.</summary>
    public bool IsMember;

    protected override void Fields(JsonKeys keys)
    {
        UserID = keys.Int("userId", UserID);
        CommunityID = keys.Int("teamId", CommunityID, unless: -1);
        Rank = keys.Int("rank", Rank);
        Score = keys.Long("score", Score);
        Name = keys.Name("name", Name);
        AvatarID = keys.Int("avatarId", AvatarID, unless: -1);
        AvatarURL = Portraits.AddressOf(keys.Text("profileAvatarImageUrl", AvatarURL, unless: ""), AvatarID);
        League = LeaguePlace.Of(keys, League);
        TrophyKey = keys.Text("trophy_key", TrophyKey, unless: "");
        CommunityBadge = keys.Record("communityBadge", CommunityBadge);
    }
}
