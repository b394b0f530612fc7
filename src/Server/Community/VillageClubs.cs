using Quillfern.Protocol.Community;
using Quillfern.Server.Core;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>
/// The villagers' own clubs, which exist from the start. Most villagers belong to one, and the villagers who lead them accept every
/// applicant.
/// </summary>
internal sealed class VillageClubs(Clubs clubs, Membership membership, Services services)
{
    /// <summary>Adapts older data folders, in which every villager had a club: some villagers leave theirs.</summary>
    public const string NEWCOMERS = """
        DELETE FROM club_member WHERE rank > 0 AND player > 2000000000
            AND ((player - 2000000001) % 5 = 2 OR player <= 2000000020 AND (player - 2000000001) % 5 > 2)
        """;

    /// <summary>
    /// Adapts older data folders: villagers below the level that clubs require leave, and two clubs lower their minimum level, which their
    /// own members didn't reach.
    /// </summary>
    public static IReadOnlyList<string> Adjusted { get; } =
    [
        """
        DELETE FROM club_member WHERE rank > 0 AND player > 2000000000 AND 1 + (player - 2000000001) / 20 * 3 + (player - 2000000001) % 4 < 5
            AND club IN (SELECT club FROM club_member WHERE rank = 0 AND player > 2000000000)
        """,
        "UPDATE club SET min_level = 7 WHERE name_key IN ('ACORN STREET', 'HARVEST MOON') AND min_level > 7",
    ];

    /// <summary>
    /// Adapts older data folders: one club only accepts invited players, and one asks for 100,000 chips. Clubs that a player leads stay as they
    /// are.
    /// </summary>
    public const string CHOOSY = """
        UPDATE club SET type = iif(name_key = 'THE SPARE KEY', 2, type), min_chips = iif(name_key = 'NIGHT OWLS', 100000, min_chips)
        WHERE name_key IN ('THE SPARE KEY', 'NIGHT OWLS') AND id IN (SELECT club FROM club_member WHERE rank = 0 AND player > 2000000000)
        """;

    /// <summary>The descriptions are stored in English. Clients show a translation as long as a description is unchanged.</summary>
    private static readonly (string Name, string About, CommunityType Type, int Level, long Chips, int Place, CommunityBadge Badge)[] m_All =
    [
        ("Hedge Club", "We call, we laugh, we do it all again.", CommunityType.Open, 5, 0, 1, Banners.Of(0, "rays", 5, "owl")),
        ("River Rats", "The last card is the best one.", CommunityType.InviteOnly, 5, 0, 2, Banners.Of(1, "waves", 6, "key")),
        ("Tea at Eight", "Tea first, then all in. Everybody is welcome.", CommunityType.Open, 5, 0, 2, Banners.Of(2, "stripes", 5, "teapot")),
        ("Acorn Street", "Small bets grow into great trees.", CommunityType.InviteOnly, 7, 0, 3, Banners.Of(7, "bend", 3, "acorn")),
        ("Moonlighters", "Awake when everybody else has folded.", CommunityType.InviteOnly, 6, 0, 6, Banners.Of(6, "border", 3, "moon")),
        ("Fungi Fun Guys", "We pop up overnight.", CommunityType.Open, 5, 0, 4, Banners.Of(4, "checks", 1, "mushroom")),
        ("Fern Valley", "A quiet place for loud laughter.", CommunityType.Open, 5, 0, 7, Banners.Of(5, "chevron", 0, "fern")),
        ("Quill and Ink", "We write down every bad beat.", CommunityType.InviteOnly, 5, 0, 2, Banners.Of(3, "halves", 2, "feather")),
        ("Night Owls", "Who, who has the flush?", CommunityType.Open, 7, 100_000, 1, Banners.Of(4, "border", 3, "owl")),
        ("Garden Spades", "Dig in. There is cake on Sundays.", CommunityType.Open, 5, 0, 5, Banners.Of(0, "stripes", 3, "spade")),
        ("The Spare Key", "Under the third flowerpot. You didn't hear it from us.", CommunityType.Closed, 5, 0, 3, Banners.Of(2, "diamonds", 3, "key")),
        ("Harvest Moon", "What one sows before the flop one reaps on the river.", CommunityType.Open, 7, 0, 6, Banners.Of(7, "rays", 3, "moon")),
    ];

    private static readonly TimeSpan m_Round = TimeSpan.FromMinutes(1);

    /// <summary>Returns the text key of the club's original description; empty if somebody has changed the description.</summary>
    public static string WordsOf(Club club) =>
        m_All.Any(known => known.Name == club.Name && known.About == club.Description) ? "ABOUT_" + club.Name.ToUpperInvariant().Replace(' ', '_') : "";

    public void Begin()
    {
        if (clubs.Store.All.Count == 0) Found();
        membership.Asked += (club, player) => Consider(player, club.Id);
    }

    public void Open()
    {
        // Players who applied before the server stopped are accepted now, without another pause.
        foreach (var (player, club) in clubs.Store.Applications) Accept(player, club);
        // Others still wait because their club was full, or because no villager led it when they applied.
        GameLoop.Every(services.Clock, m_Round, () =>
        {
            foreach (var (player, club) in clubs.Store.Applications) Consider(player, club);
        });
    }

    /// <summary>Founds the clubs. Villagers with neighbouring numbers, who often play together, belong to different ones.</summary>
    private void Found()
    {
        for (var i = 0; i < m_All.Length; i++)
        {
            var (name, about, type, level, chips, place, badge) = m_All[i];
            var id = clubs.Store.Found(new(0, name, about, type, level, chips, place, badge));
            var villagers = Villager.All.Where((_, number) => number % m_All.Length == i).OrderByDescending(static villager => villager.Level).ToArray();
            // These members count as having joined when the village began.
            foreach (var (seniority, villager) in villagers.Index().Where(static member => member.Index == 0 || !IsNewcomer(member.Item)))
                clubs.Store.Enter(villager.Id, id, RankAt(seniority), VillagerLife.BEGINNING);
        }
    }

    /// <summary>
    /// Whether the villager has no club at first: one in five, and all below the level that clubs require. Villagers who lead a club are in
    /// it all the same.
    /// </summary>
    private static bool IsNewcomer(Villager villager) => villager.Number % 5 == 2 || villager.Level < ClubRules.LEVEL;

    private static RankType RankAt(int seniority) =>
        seniority switch { 0 => RankType.Founder, 1 => RankType.Manager, < 6 => RankType.Member, _ => RankType.Rookie };

    /// <summary>Returns the villager who leads the club; null if a player does.</summary>
    private Villager? LeaderOf(int club) => clubs.Store.MatesIn(club) is [var founder, ..] ? Villager.Find(founder.Player) : null;

    /// <summary>Accepts an applicant after 5 to 20 seconds, if a villager leads the club.</summary>
    private void Consider(int player, int club)
    {
        if (LeaderOf(club) is null) return;
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(5, 21)));
            services.Database.Atomically(() => Accept(player, club));
        });
    }

    /// <summary>
    /// Accepts an applicant if a villager leads the club. Nothing happens if the club is full, or if the application has ended.
    /// </summary>
    private void Accept(int player, int club)
    {
        if (LeaderOf(club) is { } leader) membership.Handle(leader.Id, new() { ApplyingUserId = player, IsAccepted = true });
    }
}
