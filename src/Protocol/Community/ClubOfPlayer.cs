using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Community;

/// <summary>What a player's profile tells of his club, among what it tells of him.</summary>
public sealed class ClubOfPlayer : HttpRecord
{
    public string Name = "";
    public CommunityBadge? Badge;

    /// <summary>The club's place in this week, from 1 on.</summary>
    public int Rank;

    /// <summary>The metal of the chest that the player has earned in the last week; empty for none.</summary>
    public string LastTier = "";

    protected override void Fields(JsonKeys keys)
    {
        Name = keys.Text("teamName", Name);
        Badge = keys.Record("communityBadge", Badge);
        Rank = keys.Int("teamRank", Rank);
        LastTier = keys.Text("lastWeekTier", LastTier, unless: "");
    }
}
