using Quillfern.Engine.Gallery;
using Quillfern.Game.Community;
using Quillfern.Game.Leaderboards.Trophies;
using Quillfern.Game.Leagues;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards;

public static class LeaderboardExhibits
{
    private static readonly (string Name, string Face)[] m_People =
    [
        ("Old Ivo", "avatar_08_ivo"), ("Bramble", "avatar_13_redpanda"), ("Marigold", "avatar_01_nana"), ("Oskar van Nootmuskat", "avatar_02_captain"),
            ("Zoë", "avatar_03_amara"),
        ("Kenji", "avatar_04_kenji"), ("Pippa", "avatar_07_pippa"), ("Дмитрий", "avatar_06_raj"), ("Thijs", "avatar_16_beaver"),
            ("Nutmeg", "avatar_20_squirrel"),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LeaderboardPopup", static () => LobbyExhibits.With([]),
            Open("Far down", 101), Open("In the list", 5), Open("On the podium", 2), Open("Nobody yet", 0), Open("Rings", 3, ring: 1), Clubs(), Members()),
        new("Cup", static () =>
            LobbyExhibits.With([]), Cup("Gold", LeaderboardNotices.WEEKLY, "RING_MOON"), Cup("A club's", LeaderboardNotices.COMMUNITY, "BEST_CLUBS")),
    ];

    private static ExhibitState Cup(string name, string letter, string board) =>
        new(name, node => node.Find<PopupLayer>().First().Show(TrophyManager.RewardOf(new()
        {
            Type = letter,
            User = new() { TrophyKey = TrophyKeys.GOLD, LeaderboardLanguageKey = board },
        })));

    private static ExhibitState Clubs() => new("Clubs", static node =>
    {
        CommunityExhibits.Fill(hasClub: true);
        (string Name, int[] Badge)[] clubs =
        [
            ("Night Owls", [5, 25, 44, 64]),
            ("Hedge Club", [1, 26, 46, 64]),
            ("River Rats", [2, 28, 47, 68]),
            ("Tea at Eight", [3, 22, 46, 66]),
            ("Acorn Street", [8, 23, 44, 63]),
            ("Moonlighters", [7, 27, 44, 67]),
            ("Fern Valley", [6, 24, 41, 61]),
        ];
        LeaderboardManager.Instance.Apply([new()
        {
            ID = 300,
            Type = LeaderboardTypes.COMMUNITY_POINTS,
            ResetTime = TimeManager.Instance.GetLongServerTimeSeconds() + 224_400,
            Players = [.. clubs.Select(static (club, i) => new LeaderboardUser
            {
                CommunityID = i == 1 ? 1 : 10 + i,
                Name = club.Name,
                CommunityBadge = new(club.Badge[0], club.Badge[1], club.Badge[2], club.Badge[3]),
                Rank = i + 1,
                Score = 48_310 / (i + 1),
                TrophyKey = i switch { 0 => "DIAMOND", < 3 => "GOLD", < 6 => "SILVER", _ => "BRONZE" },
            })],
        }]);
        node.Find<PopupLayer>().First().Show(new LeaderboardToSee());
    });

    private static ExhibitState Members() => new("Members", static node =>
    {
        CommunityExhibits.Fill(hasClub: true);
        LeaderboardUser[] players = [.. Enumerable.Range(1, 12).Select(static rank => User(rank, rank == 5))];
        foreach (var user in players)
        {
            user.TrophyKey = "";
            user.CommunityBadge = new(1 + user.Rank % 8, 21 + user.Rank % 9, 41 + user.Rank * 3 % 8, 61 + user.Rank % 9);
            user.IsMember = true;
        }
        LeaderboardManager.Instance.Apply([new()
        {
            ID = 301,
            Type = LeaderboardTypes.COMMUNITY_POINTS_PERSONAL,
            ResetTime = TimeManager.Instance.GetLongServerTimeSeconds() + 224_400,
            Players = players,
        }]);
        node.Find<PopupLayer>().First().Show(new LeaderboardToSee());
    });

    /// <param name="own">The player's place; 0 for an empty board.</param>
    private static ExhibitState Open(string name, int own, int ring = -1) => new(name, node =>
    {
        LeagueExhibits.Stand(new(0, 1), 30);
        LeaderboardUser[] players = own == 0 ? [] : [.. Enumerable.Range(1, Math.Max(40, own)).Select(rank => User(rank, rank == own))];
        RingExhibits.FillTray();
        LeaderboardManager.Instance.Apply(
        [
            new() { ID = 1, Type = LeaderboardTypes.ALL_TIME, Players = players, Friends = [.. players.TakeLast(2)] },
            .. from item in Enumerable.Range(1, 8)
               from type in new[] { LeaderboardTypes.ITEM_WEEKLY, LeaderboardTypes.ITEM_MONTHLY, LeaderboardTypes.ITEM_ALL_TIME }
               select new Leaderboard
               {
                   Type = type,
                   ItemID = item,
                   ResetTime = TimeManager.Instance.GetLongServerTimeSeconds() + 224_400,
                   Players = [.. players.Take(9).Select(AsRings)],
                   Friends = [.. players.TakeLast(2)],
               },
        ]);
        node.Find<PopupLayer>().First().Show(new LeaderboardToSee(ring));
    });

    private static LeaderboardUser AsRings(LeaderboardUser user) =>
        new()
        {
            UserID = user.UserID,
            Rank = user.Rank,
            Score = 10 - user.Rank,
            Name = user.Name,
            AvatarURL = user.AvatarURL,
            League = user.League,
            TrophyKey = user.TrophyKey,
        };

    private static LeaderboardUser User(int rank, bool isOwn) => new()
    {
        UserID = isOwn ? (int)UserManager.Instance.Information.UserID : 2_000_000_000 + rank,
        Rank = rank,
        Score = 48_200_000 / (rank * rank + 1),
        Name = m_People[rank % m_People.Length].Name,
        AvatarURL = m_People[rank % m_People.Length].Face,
        League = new(7 - rank % 8, 0),
        TrophyKey = rank switch { 1 => "RUBY", 2 => "DIAMOND", 3 => "GOLD", _ => "" },
    };
}
