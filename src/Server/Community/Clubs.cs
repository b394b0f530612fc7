/*
 * Combines three sources into the records that clients read: membership from the club store, this
 * week's points from the point store, and names and pictures from the social feature. The classes
 * around clubs share one instance and reach both stores through it. Describe builds the full club
 * with a record for each member, while Outline builds the short form that carries only totals.
 * Send looks up the members anew at each call, so a change of membership counts from the next
 * message on.
 */
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Social;

namespace Quillfern.Server.Community;

/// <summary>Describes clubs for clients, and sends messages to the members who are connected.</summary>
internal sealed class Clubs(ClubStore store, PointStore points, SocialFeature social)
{
    public ClubStore Store => store;

    public PointStore Points => points;

    public SocialFeature Social => social;

    public IReadOnlyList<int> MembersOf(int club) => [.. store.MatesIn(club).Select(static mate => mate.Player)];

    /// <summary>Returns the other members of the player's club.</summary>
    public IEnumerable<int> CircleOf(int player) => store.MateOf(player) is { } own ? MembersOf(own.Club).Where(mate => mate != player) : [];

    public void Send(int club, string command, SocketRecord message) => social.Line.Send(MembersOf(club), command, message);

    public void Answer(int player, string command, CommunityBaseData answer) => social.Line.Send(player, command, answer);

    public CommunityData Describe(Club club)
    {
        // Points are read once for the whole club and then looked up per member, so a member
        // without an entry gets 0. The total sums all entries of the club, including those of
        // people who have left, and may exceed the listed contributions together.
        var (mates, done) = (store.MatesIn(club.Id), points.In(club.Id));
        return new()
        {
            CommunityId = club.Id,
            Name = club.Name,
            Description = club.Description,
            DescriptionKey = VillageClubs.WordsOf(club),
            CommunityType = club.Type,
            MinimumLevel = club.MinLevel,
            MinimumChips = club.MinChips,
            MaximumMembers = ClubRules.MOST_MEMBERS,
            LocationId = club.Location,
            Badge = club.Badge,
            Members = [.. mates.Select(mate => Describe(mate, done.GetValueOrDefault(mate.Player)))],
            CommunityRank = points.RankOf(club.Id),
            TotalContribution = done.Values.Sum(),
            Trophies = points.RosettesOf(club.Id),
        };
    }

    /// <param name="contribution">The member's points of this week.</param>
    public CommunityMember Describe(Mate mate, int contribution)
    {
        // A member whose person isn't found is still listed, with the name "-", level and chips 0
        // and avatar -1.
        var person = social.People.Find(mate.Player);
        return new()
        {
            UserId = mate.Player,
            Name = person?.Name ?? "-",
            Rank = mate.Rank,
            Level = person?.Level ?? 0,
            Chips = person?.Chips ?? 0,
            AvatarId = person?.Avatar ?? -1,
            AvatarUrl = person?.Picture ?? "",
            Contribution = contribution,
        };
    }

    public SearchedCommunity Outline(Club club)
    {
        // The list serves both the count and the chip total. A member who isn't found counts as a
        // member and adds 0 chips.
        var members = MembersOf(club.Id);
        return new()
        {
            CommunityId = club.Id,
            Name = club.Name,
            CommunityType = club.Type,
            MinimumLevel = club.MinLevel,
            MinimumChips = club.MinChips,
            MaximumMembers = ClubRules.MOST_MEMBERS,
            MemberCount = members.Count,
            TotalChips = members.Sum(member => social.People.Find(member)?.Chips ?? 0),
            Badge = club.Badge,
        };
    }
}
