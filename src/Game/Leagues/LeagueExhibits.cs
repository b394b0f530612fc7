using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Leagues;

public static class LeagueExhibits
{
    private static readonly (string Name, string Face, LeaguePlace Place)[] m_Friends =
    [
        ("Pippa", "07_pippa", new(0, 0)), ("Leyla", "05_leyla", new(0, 2)), ("Juniper", "10_cat", new(0, 2)),
        ("Bramble", "13_redpanda", new(0, 1)), ("Finn", "24_otter", new(0, 1)),
        ("Marigold", "01_nana", new(3, 0)), ("Oskar", "02_captain", new(2, 1)), ("Amara", "03_amara", new(4, 1)),
        ("Kenji", "04_kenji", new(6, 2)), ("Ivo", "08_ivo", new(7, 0)),
    ];

    private static readonly (string Light, string Dark)[] m_Colours =
    [
        ("E08A5A", "6E3420"), ("D9A04E", "6A4416"), ("C3D0DE", "45566C"), ("F7CB5C", "7A5510"),
        ("6FD8A2", "1B6347"), ("7DB8F2", "25508A"), ("F7857C", "8A2630"), ("BDF0FA", "3A7F95"),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LeagueHUDButton", static () => InLobby(new(2, 1), 75),
            new ExhibitState("First hands", static _ => Move(LeaguePlace.Unranked, 3)),
            new ExhibitState("Rank lost", static _ => Move(new(1, 2, IsUnranked: true), 3, highestLeague: 2)),
            new ExhibitState("Long name", static _ => Move(new(5, 2), 400))),
        new("LeaguePopup", static () => InLobby(new(0, 1), 65),
            Open("Ranked", new(0, 1), 55),
            Open("Highest terrace", new(4, 2), 300),
            Open("Lowest rank", new(0, 0), 10),
            Open("Lowest terrace", new(7, 0), 120),
            Open("First hands", LeaguePlace.Unranked, 3),
            Open("Rank lost", new(1, 2, IsUnranked: true), 3, highestLeague: 2),
            Open("Chest", new(0, 1), 65, chestPoints: 64),
            Open("Full chest", new(0, 1), 65, chestPoints: 100)),
        new("LeagueInfoPopup", static () => InLobby(new(0, 1), 55), Explain("Leagues", 0), Explain("Points", 1), Explain("Checkpoint", 2), Explain("Chest", 3)),
        new("LeagueFriendList", static () => InLobby(new(0, 1), 55), new ExhibitState("Further up", static node =>
        {
            FriendsManager.Instance.Apply(new FriendsData { FriendsList = [.. m_Friends.Select(Friend)] });
            node.Find<PopupLayer>().First().Show(new FriendsAtPlace(Text.Key("FURTHER_UP"), FriendsManager.Instance.GetFriendList()));
        })),
        new("LeaguePerksPopup", static () =>
            InLobby(new(0, 1), 55), new ExhibitState("Open", static node => node.Find<PopupLayer>().First().Show<LeaguePerksPopup>()),
            new ExhibitState("First hands", static node =>
            {
                Stand(LeaguePlace.Unranked, 3);
                node.Find<PopupLayer>().First().Show<LeaguePerksPopup>();
            })),
        new("LeagueChangedPopup", static () => InLobby(new(0, 1), 55),
            Celebrate("Promoted", new(0, 2), new(1, 0)),
            Celebrate("First rank", LeaguePlace.Unranked, new(0, 0)),
            Celebrate("Ranked again", LeaguePlace.Unranked, new(2, 1), highestLeague: 3),
            Celebrate("Fallen", new(1, 0), new(0, 2))),
        new("PokerUserLeagueView", TableExhibits.All[0].Build,
            new ExhibitState("Next rank", static node => node.GetComponent<SampleTable>()!.PlayFrom(TableExhibits.MY_TURN, Climb)),
            new ExhibitState("Points", static node =>
            {
                Stand(new(0, 1), 30);
                node.GetComponent<SampleTable>()!.PlayFrom(TableExhibits.MY_TURN, Gain);
            })),
        new("LeagueChangedOverlayPopup", static () =>
        {
            Stand(new(0, 1), 20);
            return new Node { Stretch = 0, Content = { TableExhibits.All[0].Build(), new PopupLayer() } };
        },
            Change("Promoted", new(0, 1), new(0, 2)),
            Change("First rank", LeaguePlace.Unranked, new(0, 0)),
            Change("Fallen", new(2, 0), new(1, 2)),
            Change("Rank lost", new(0, 1), new(0, 0, IsUnranked: true))),
    ];

    /// <summary>Creates a ladder of eight leagues, and puts the player on one of its ranks.</summary>
    /// <param name="highestLeague">The highest league that the player has ever reached, if it is higher than their own.</param>
    public static void Stand(LeaguePlace place, long points, int highestLeague = -1) => LeagueManager.Instance.Data = new()
    {
        Leagues = [.. Enumerable.Range(0, 24).Select(static rank => new League
        {
            leagueId = rank + 1,
            leagueIndex = rank / 3,
            rankIndex = rank % 3,
            languageKeyName = $"LEAGUE_{rank / 3}",
            languageKeyRank = $"LEAGUE_{rank / 3}_RANK",
            pointsNeeded = 50 + 20 * rank * rank,
            checkpointPoints = 25 + 10 * rank * rank,
            leagueColor = m_Colours[rank / 3].Light,
            leagueBackgroundColor = m_Colours[rank / 3].Dark,
        })],
        Config = new() { numHandsLeaveUnranked = 10 },
        UserLeague = new()
        {
            leagueIndex = place.LeagueIndex,
            rankIndex = place.RankIndex,
            points = points,
            highestLeagueIndex = highestLeague,
            demotionTime = TimeManager.Instance.GetLongServerTimeSeconds() + 274_400,
        },
        UnrankedData = new() { isUnranked = place.IsUnranked, handsPlayed = points },
    };

    private static Node InLobby(LeaguePlace place, long points)
    {
        var perks = LeaguePerks.Instance;
        (perks.DailyChips, perks.DailyBoardMoney) = (10_000, 40);
        perks.Apply([.. Enumerable.Range(0, 24).Select(static rank => new LeagueOverrideData
        {
            leagueId = rank + 1,
            general = new()
            {
                bonusCollectChipsMultiplier = 1 + 0.05f * rank,
                bonusCollectGoldMultiplier = 1 + 0.05f * rank,
                vaultMultiplier = 1 + 0.02f * rank,
                boardwalkRollChipsMultiplier = 1 + 0.02f * rank,
            },
            missions = [new() { points = 10 + 5 * (rank / 3) }],
        })]);
        Stand(place, points);
        return LobbyExhibits.With([new LeagueHUDButton { Place = HudPlace.League }]);
    }

    private static ExhibitState Celebrate(string name, LeaguePlace before, LeaguePlace now, int highestLeague = -1) => new(name, node =>
    {
        Stand(now, 0, highestLeague);
        node.Find<PopupLayer>().First().Show(new LeagueChange(new(before, now)));
    });

    /// <param name="chestPoints">How full the chest is, out of 100. -1: there is no chest.</param>
    private static ExhibitState Open(string name, LeaguePlace place, long points, int chestPoints = -1, int highestLeague = -1) => new(name, node =>
    {
        Stand(place, points, highestLeague);
        FriendsManager.Instance.Apply(new FriendsData { FriendsList = [.. m_Friends.Select(Friend)] });
        FillChest(chestPoints);
        node.Find<PopupLayer>().First().Show<LeaguePopup>();
    });

    private static ExhibitState Explain(string name, int tip) => new(name, node =>
    {
        FillChest(64);
        node.Find<PopupLayer>().First().Show(new LeagueHelp(tip));
    });

    private static PlayerData Friend((string Name, string Face, LeaguePlace Place) friend, int i) =>
        new() { UserId = i + 2, NickName = friend.Name, Avatar = "art/avatars/avatar_" + friend.Face, League = friend.Place };

    private static void FillChest(int chestPoints)
    {
        DataPairManager.Instance.Init([new(LeagueSettings.HAS_CHALLENGE, "true")]);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList = [new()
            {
                ItemId = 1,
                ImageUrl = "art/items/chest_league",
                ChestRewards = [Prize.Chips(10_000), Prize.BoardMoney(20)],
            }],
        });
        LeagueChallenge.Instance.Apply(new()
        {
            pointsAchieved = chestPoints,
            pointsNeeded = chestPoints < 0 ? 0 : 100,
            leagueIndex = 0,
            itemId = 1,
            resetTimestamp = (int)TimeManager.Instance.GetLongServerTimeSeconds() + 130_000,
        });
    }

    private static void Move(LeaguePlace place, long points, int highestLeague = -1)
    {
        var before = LeagueManager.Instance.Data.Place;
        Stand(place, points, highestLeague);
        LeagueEvents.OnLeagueUpdated.Raise(new(before, place));
    }

    /// <summary>Lets the player reach the next rank at the sample table.</summary>
    private static void Climb() => LeagueEvents.OnLeagueUpdated.Raise(
        new(new(4, 1), new(4, 2)) { GameId = SampleTable.GAME_ID, AddedPoints = 20, From = (350, 375), To = (10, 400) });

    private static void Gain() => LeagueEvents.OnLeagueUpdated.Raise(
        new(new(0, 1), new(0, 1)) { GameId = SampleTable.GAME_ID, AddedPoints = 10, From = (30, 70), To = (40, 70) });

    private static ExhibitState Change(string name, LeaguePlace before, LeaguePlace now) =>
        new(name, node => ((PopupLayer)node.Children[1]).Show(new LeagueChangedOverlay(new(before, now))));
}
