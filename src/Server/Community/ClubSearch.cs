using Quillfern.Protocol.Community;

namespace Quillfern.Server.Community;

/// <summary>Finds clubs for players who look for one.</summary>
internal sealed class ClubSearch(Clubs clubs, Membership membership)
{
    private const int MOST = 50;

    /// <summary>Returns the clubs that match the player's search, the largest first.</summary>
    public CommunitySearchResponseData Find(int player, CommunitySearchRequestData wanted) => new()
    {
        Reason = wanted.OnlyEligibleTeams && membership.HasLeftTooMany(player) ? CommunityRefusal.LEFT_TOO_MANY : "",
        Communities =
        [
            .. clubs.Store.All.Where(club => Fits(club, player, wanted)).Select(clubs.Outline)
                .Where(found => found.MemberCount >= wanted.MinMemberCount && found.MemberCount <= wanted.MaxMemberCount)
                .OrderByDescending(static found => found.MemberCount).Take(MOST),
        ],
    };

    private bool Fits(Club club, int player, CommunitySearchRequestData wanted) =>
        club.Name.Contains(wanted.Name.Trim(), StringComparison.OrdinalIgnoreCase)
        && (wanted.LocationId == ClubRules.World || wanted.LocationId == club.Location)
        && (!wanted.OnlyEligibleTeams || club.Type != CommunityType.Closed && membership.WhyNoClub(player, club.Id, club.Type).Length == 0);
}
