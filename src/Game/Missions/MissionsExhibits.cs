using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

public static class MissionsExhibits
{
    private static readonly ItemData m_Pack = new()
    {
        ItemId = ItemIds.GOLDEN_CARD_PACK,
        Type = ItemTypes.CARD_PACK,
        LanguageKeyName = "CARD_PACK_GOLDEN",
        ImageUrl = "art/items/pack_golden",
    };

    private static readonly ItemData m_SpecialPack = new()
    {
        ItemId = ItemIds.DIAMOND_CARD_PACK,
        Type = ItemTypes.CARD_PACK,
        LanguageKeyName = "CARD_PACK_DIAMOND",
        ImageUrl = "art/items/pack_diamond",
        Tags = [1],
    };

    /// <summary>The portraits that players can only win in chests.</summary>
    private static readonly ItemData[] m_Portraits =
    [
        .. new[] { "17_badger", "20_squirrel", "22_hare" }.Select(static (name, i) => new ItemData
        {
            ItemId = ItemIds.AVATARS + i,
            Type = ItemTypes.APPEARANCE,
            AppearanceType = AppearanceTypes.AVATAR,
            ImageUrl = "art/avatars/avatar_" + name,
            ShopPriceValue = 1,
        }),
    ];

    private static MissionCollectionManager Lists => MissionCollectionManager.Instance;

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new(
            "MissionCollectionPopup",
            static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } },
            State("Today", static () => Lists.Daily),
            State("Today, with an advert", static () =>
            {
                Lists.Daily.Missions.First(static mission => !mission.IsDone).MissionType = MissionTypes.ADVERT;
                return Lists.Daily;
            }),
            State("This week", static () => Lists.Weekly),
            State("This week, all to claim", static () =>
            {
                foreach (var mission in Lists.Weekly.Missions) (mission.Progress, mission.IsClaimed) = (mission.Target, false);
                Lists.Weekly.Achievement!.Progress = 610;
                return Lists.Weekly;
            }),
            State("All done", static () =>
            {
                foreach (var mission in Lists.Weekly.Missions) (mission.Progress, mission.IsClaimed) = (mission.Target, true);
                return Lists.Weekly;
            }),
            State("Mania", static () => ManiaMissions.Instance.Controllers[0]),
            State("Mania, claimed gift", static () => ManiaMissions.Instance.Controllers[0], selected: ^1),
            State("Hunt", static () => MansionHunts.Instance.Controllers[0]),
            State("Hunt, closed game", static () =>
            {
                Destinations.Add(MissionGroupType.CashGame.Destination, static () =>
                    new Destination(static () => { }, Text.Key("LEVEL_X_REQUIRED", ("LEVEL", "3"))));
                return MansionHunts.Instance.Controllers[0];
            }),
            State("Hunt, over", static () =>
            {
                var hunt = MansionHunts.Instance.Controllers[0];
                hunt.Achievement!.Progress = 900;
                foreach (var mission in hunt.Missions) mission.IsClaimed = true;
                return hunt;
            })),
        new("MissionSigns", static () => new Node { Stretch = 0, Content = { new Backdrop(), Signs() } }),
        new("MissionsAtTable", static () =>
        {
            Fill();
            return TableHudExhibits.WithPlaces(isUsersTurn: false, new MansionHuntHUDButton(isAtTable: true) { Place = HudPlace.Dog });
        }, Reminder<MansionHuntHUDButton>(),
            new ExhibitState("A note", static table => table.AddComponent(new RunOnStart(() => table.Add(new MissionNote(Lists.Daily.Missions[1], 16))))),
            new ExhibitState("A note of the hunt", static table =>
                table.AddComponent(new RunOnStart(() => table.Add(new MissionNote(MansionHunts.Instance.Controllers[0].Missions[0], 9)))))),
        new("MissionsInLobby", static () => InLobby(secondsLeft: 101_000), Reminder<MissionsHUDButton>(),
            new ExhibitState("A note of the hunt", static lobby =>
                lobby.AddComponent(new RunOnStart(() => lobby.Add(MissionNote.InLobby(MansionHunts.Instance.Controllers[0].Missions[0], 9)))))),
        new("TableOfMania", static () =>
        {
            Fill();
            return SampleTable.Make(SampleTable.Room(3, 50, 5_000, 650, 0, 2_400, 8_000), TableExhibits.TwoPots());
        }, TableExhibits.From(TableExhibits.SHOWDOWN)),
        new("LastDayOfMania", static () => InLobby(secondsLeft: 86_398)),
        new(
            "MansionHuntRewardOverviewPopup",
            static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } },
            new ExhibitState("Rewards", static node => node.AddComponent(new RunOnStart(() =>
            {
                Fill();
                ((PopupLayer)node.Children[1]).Show(new HuntRewards(MansionHunts.Instance.Controllers[0]));
            })))),
    ];

    /// <summary>Makes the lobby during a mania that ends after this time.</summary>
    private static Node InLobby(long secondsLeft)
    {
        Fill();
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        DataPairManager.Instance.Init(
        [
            new(
                ManiaTime.KEY,
                new ManiaTime { StartTime = now - 60, EndTime = now + secondsLeft }.ToJson().ToJsonString()),
            // In the exhibit "Village", the button to the board shows a sale of deluxe dice only with this setting.
            new(BoardwalkSettings.HAS_DELUXE_DICE, "true"),
        ]);
        return LobbyExhibits.With([new MissionsHUDButton { Place = HudPlace.Notices }, new MansionHuntHUDButton { Place = HudPlace.Dog }]);
    }

    private static ExhibitState Reminder<TPlace>() where TPlace : VillageButton =>
        new("A reminder", static node => node.AddComponent(new RunOnStart(() => node.DelayedAction(
            () => node.Find<TPlace>().Single().Find<TipBalloon>().Single().Show(Text.Key("UNCLAIMED_MISSIONS")), 0.3f))));

    private static ExhibitState State(string name, Func<MissionController> list, Index? selected = null) =>
        new(name, node => node.AddComponent(new RunOnStart(() =>
        {
            Fill();
            var shown = list();
            ((PopupLayer)node.Children[1]).Show(new MissionBoard(shown, selected is { } mission ? shown.Missions[mission] : null));
        })));

    /// <summary>Makes the signs of all lists, including each possible hunt and mania. The notice board shows only a few at a time.</summary>
    private static Node Signs()
    {
        Fill();
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        var games = MissionGroupType.All.Index().ToArray();
        GameEventsManager.Instance.Apply(Hunts([.. games.Select(game => Hunt(now, game.Index, game.Item.Title))]));
        ManiaMissions.Instance.Apply(new()
        {
            MissionGroups = [.. games.Select(static game => new MissionGroup { GroupId = game.Index, LanguageKey = "MANIA_" + game.Item.Title })],
            Missions = [.. games.Select(game => Gift(game.Index, "WIN_HANDS", 0, 5, now, group: game.Index))],
        });
        var signs = new Node();
        foreach (var (i, list) in Lists.Controllers.Index())
            signs.Add(new MissionsTabView(list, MissionSide.Of(list), static _ => { }) { X = i / games.Length * 300 - 431, Y = i % games.Length * -132 + 396 });
        return signs;
    }

    /// <summary>Starts a hunt and a mania at the cash tables, and fills the other lists.</summary>
    internal static void Fill()
    {
        RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
        TagManager.Instance.HandleTags([new TagData { TagId = 1, Name = ItemTags.MANSION_HUNT_REWARD_HIGHLIGHT }]);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList =
            [
                m_Pack, m_SpecialPack, .. m_Portraits,
                Chest(2001, "classic"), Chest(2002, "golden"), Chest(2003, "diamond", m_Portraits),
                Chest(2201, "hunt"), Chest(2204, "hunt", best: m_SpecialPack), Chest(2301, "gift"),
            ],
        });
        Destinations.Add(MissionGroupType.CashGame.Destination, static () => { });
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        var (day, week) = (now + 27_731, now + 284_400);
        // The game creates this manager when a player logs in. The gallery has no player, so the manager is created here.
        _ = MansionHunts.Instance;
        GameEventsManager.Instance.Apply(Hunts([Hunt(now, 1, "CASH_GAME")]));
        ManiaMissions.Instance.Apply(new ManiaMissionsResult
        {
            Keywords = [new() { Keyword = MissionKeywords.WIN_HANDS, SaloonTypes = [MissionGroupType.CashGame.Saloon] }],
            MissionGroups =
                [new() { GroupId = 1, LanguageKey = "MANIA_CASH_GAME", ActionText = "MANIA_PLAY_NOW", ActionFunction = MissionGroupType.CashGame.Destination }],
            Missions =
            [
                Gift(1, "WIN_HANDS", 5, 5, now, isClaimed: true),
                Gift(2, "WIN_BIG_BLINDS", 64, 100, now),
                Gift(3, "WIN_FLUSH", 0, 1, now),
                Gift(4, "WIN_ALL_IN", 1, 3, now),
            ],
        });
        Lists.Apply(Lists.Daily, new DailyMissionsResult
        {
            Missions =
            [
                Today(1, "SEE_FLOPS", MissionKeywords.SEE_FLOPS, 10, 10, 15), Today(2, "PLAY_HANDS", MissionKeywords.PLAY_HANDS, 22, 40, 20),
                Today(3, "WIN_BIG_BLINDS", MissionKeywords.WIN_BIG_BLINDS, 26, 40, 20, other: new(MissionRewards.CLUB_POINTS, 25)),
                Today(4, "WIN_TWO_PAIRS", MissionKeywords.WIN_TWO_PAIRS, 0, 1, 20),
                One(
                    8, "ROLL_DICE", MissionKeywords.ROLL_DICE, 1, 2, false, new(MissionRewards.ACTIVITY_POINTS, 10), Prize.BoardMoney(5), Prize.Experience(15)),
                Today(5, "DAILY_LOGIN_COUNT", MissionKeywords.DAILY_LOGIN, 1, 1, 10, isClaimed: true),
                Today(6, "WIN_HANDS", MissionKeywords.WIN_HANDS, 5, 5, 15, isClaimed: true),
                Today(7, "PLAY_HANDS", MissionKeywords.PLAY_HANDS, 15, 15, 10, isClaimed: true),
            ],
            Achievements = [new()
            {
                AchievementId = 1,
                Type = MissionTypes.DAILY,
                Progress = 35,
                EndTime = day,
                Levels = [Level(1, 30, 2001), Level(2, 60, 2002), Level(3, 100, 2003)],
            }],
        });
        Lists.Apply(Lists.Weekly, new WeeklyMissionsResult
        {
            Missions =
            [
                One(11, "WIN_HANDS", MissionKeywords.WIN_HANDS, 60, 60, false, new(MissionRewards.ACTIVITY_POINTS, 40), Prize.Experience(30)),
                Week(12, "PLAY_HANDS", MissionKeywords.PLAY_HANDS, 212, 300),
                Week(13, "WIN_BIG_BLINDS", MissionKeywords.WIN_BIG_BLINDS, 256, 400),
                One(14, "LOGIN_DAYS", MissionKeywords.LOGIN_DAYS, 3, 5, false, new(MissionRewards.ACTIVITY_POINTS, 40), Prize.Experience(30)),
                Week(15, "WIN_FULL_HOUSE", MissionKeywords.WIN_FULL_HOUSE, 3, 3, isClaimed: true),
            ],
            Achievements = [new()
            {
                AchievementId = 2,
                Type = MissionTypes.WEEKLY,
                Progress = 385,
                EndTime = week,
                Levels = [Level(1, 250, 2002, isClaimed: true), Level(2, 600, 2003)],
            }],
        });
    }

    private static GameEventsResult Hunts(IReadOnlyList<GameEventData> hunts) => new() { Events = { [GameEventKinds.MANSION_HUNT] = hunts } };

    private static GameEventData Hunt(long now, int id, string game) => new()
    {
        GameEventID = id,
        StartDate = now - 60,
        EndDate = now + 118_900,
        EventTitleLanguageKey = game,
        ThemeColor = "PINK",
        Missions =
        [
            Paws(21, "WIN_HANDS", 10, 10, 100), Paws(22, "SEE_FLOPS", 18, 30, 80), Paws(23, "WIN_BIG_BLINDS", 96, 150, 150),
            Paws(24, "WIN_STRAIGHT", 0, 1, 120), Paws(25, "WIN_ALL_IN", 1, 3, 150), Paws(26, "PLAY_HANDS", 44, 80, 100),
        ],
        Achievement = new()
        {
            Type = MissionTypes.HUNT,
            Progress = 180,
            Levels = [Level(1, 100, 2201), Level(2, 150, 2201), Level(3, 250, 2201), Level(4, 400, 2204)],
        },
    };

    private static Mission Paws(int id, string title, long progress, long target, int points) =>
        One(id, title, MissionKeywords.WIN_HANDS, progress, target, false, new Prize(MissionRewards.HUNT_POINTS, points));

    private static Mission Gift(int id, string title, long progress, long target, long now, bool isClaimed = false, int group = 1)
    {
        var mission = One(id, title, MissionKeywords.WIN_HANDS, progress, target, isClaimed, Prize.Item(2301));
        (mission.GroupId, mission.StartTime, mission.EndTime) = (group, now - 60, now + 101_000);
        return mission;
    }

    private static Mission Today(int id, string title, string keyword, long progress, long target, int points, bool isClaimed = false, Prize? other = null) =>
        One(id, title, keyword, progress, target, isClaimed, new(MissionRewards.ACTIVITY_POINTS, points), other ?? Prize.Experience(points + 5));

    private static Mission Week(int id, string title, string keyword, long progress, long target, bool isClaimed = false) =>
        One(id, title, keyword, progress, target, isClaimed, new Prize(MissionRewards.ACTIVITY_POINTS, 40));

    private static Mission One(int id, string title, string keyword, long progress, long target, bool isClaimed, params Prize[] rewards) => new()
    {
        MissionId = id,
        Title = "MISSION_" + title,
        Description = $"MISSION_{title}_INFO",
        Keyword = keyword,
        Progress = progress,
        Target = target,
        DisplayOrder = id,
        IsClaimed = isClaimed,
        Rewards = rewards,
    };

    private static AchievementLevelData Level(int level, long target, int chest, bool isClaimed = false) =>
        new() { Level = level, Target = target, Claimed = isClaimed, Rewards = [Prize.Item(chest)] };

    private static ItemData Chest(int id, string look, IReadOnlyList<ItemData>? surprises = null, ItemData? best = null) => new()
    {
        ItemId = id,
        Type = ItemTypes.CHEST,
        LanguageKeyName = "CHEST_" + look.ToUpperInvariant(),
        ImageUrl = "art/items/chest_" + look,
        ChestRewards = [Prize.Chips(20_000), Prize.Item((best ?? m_Pack).ItemId, 2)],
        PrizePools = [[.. (surprises ?? []).Select(static item => Prize.Item(item.ItemId))]],
    };
}
