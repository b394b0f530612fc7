using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Community;

/// <summary>Limits and conditions that hold for all clubs, and what each rank may do.</summary>
internal static class ClubRules
{
    public const int MOST_MEMBERS = 50;
    public const int LEVEL = 5;
    public const int LONGEST_DESCRIPTION = 200;

    /// <summary>What founding a club costs.</summary>
    public static Prize Price { get; } = Prize.BoardMoney(100);

    private static readonly string[] m_Places = ["WORLD", "EUROPE", "NORTH_AMERICA", "SOUTH_AMERICA", "AFRICA", "ASIA", "OCEANIA"];

    public static CommunityGetConfigResponseData Config { get; } = new()
    {
        Config = new()
        {
            CreatePriceValue = (int)Price.Value,
            CreatePriceType = Price.Type,
            MaxMembers = MOST_MEMBERS,
            MinimumLevelRequiredCreatingCommunity = LEVEL,
            MinimumLevelRequiredJoiningCommunity = LEVEL,
            SideImageLeft = "art/items/chest_club_emerald",
            SideImageRight = "art/prizes/rosette_diamond",
        },
        Ranks = [.. Enum.GetValues<RankType>().Select(static rank => new CommunityRank { Type = rank, Name = $"{rank}" })],
        Locations = [.. m_Places.Select(static (place, i) => new CommunityLocation { CommunityLocationId = i + 1, NameLanguageKey = "LOCATION_" + place })],
        BadgeParts = Banners.Parts,
    };

    /// <summary>
    /// The number of the location "world", which clubs without a certain region have. Players who search for this location find the clubs
    /// of all locations.
    /// </summary>
    public static int World => Config.Locations[0].CommunityLocationId;

    /// <summary>
    /// Whether the plan's type, location and conditions for members are valid. The club's name and banner are checked elsewhere.
    /// </summary>
    public static bool Takes(CommunityPlan plan) =>
        Enum.IsDefined(plan.Type) && plan.MinimumLevel >= LEVEL && plan.MinimumLevel <= Levels.All.Count && plan.MinimumChips >= 0
        && Config.Locations.Any(place => place.CommunityLocationId == plan.LocationId);

    public static string Description(CommunityPlan plan) =>
        PlainText.Clean(plan.Description) is var clean && clean.Length > LONGEST_DESCRIPTION ? clean[..LONGEST_DESCRIPTION] : clean;

    public static bool MayDecide(RankType rank) => rank is RankType.Founder or RankType.Manager;

    public static bool MayKick(RankType own, RankType other) => MayDecide(own) && own < other;

    /// <summary>
    /// Whether a member may change another member's rank. Founders may give any rank, even their own; managers may only change rookies into
    /// members and members into rookies.
    /// </summary>
    public static bool MayChange(RankType own, RankType from, RankType to) => Enum.IsDefined(to) && from != to && own < from
        && (own == RankType.Founder || own == RankType.Manager && to > RankType.Manager);
}
