using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Community;

/// <summary>The part of a player's profile that is about their club.</summary>
public sealed class ClubOfPlayer : HttpRecord
{
    public string Name = "";
    public CommunityBadge? Badge;

    /// <summary>The club's place among all clubs this week, from 1 on.</summary>
    public int Rank;

    /// <summary>The metal of the chest that the player earned last week; empty for none.</summary>
    public string LastTier = "";

    protected override void Fields(JsonKeys keys)
    {
        Name = keys.Text("teamName", Name);
        Badge = keys.Record("communityBadge", Badge);
        Rank = keys.Int("teamRank", Rank);
        LastTier = keys.Text("lastWeekTier", LastTier, unless: "");
    }
}
