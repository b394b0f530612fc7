using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Social;

namespace Quillfern.Game.Community;

public static class CommunityExhibits
{
    private const int OWN = 0;

    private static readonly string[] m_Colours = ["2E8F68", "2F6CB0", "CC3340", "F2A93B", "6E4AA8", "F4E2BC", "27344E", "E8743A"];
    private static readonly string[] m_Patterns = ["halves", "stripes", "bend", "chevron", "checks", "rays", "border", "waves", "diamonds"];
    private static readonly string[] m_Signs = ["fern", "feather", "acorn", "owl", "mushroom", "teapot", "moon", "key", "spade"];

    private static readonly (int Id, string Name, string Face, int Level, RankType Rank, long Chips, int Points, bool IsHere)[] m_Members =
    [
        (2001, "Bramble", "avatar_13_redpanda", 52, RankType.Founder, 9_640_000, 1_280, true),
        (2002, "Marigold", "avatar_01_nana", 41, RankType.Manager, 3_620_300, 960, true),
        (2003, "Pippa", "avatar_07_pippa", 33, RankType.Member, 1_300_900, 410, false),
        (2004, "Kenji", "avatar_04_kenji", 22, RankType.Member, 814_000, 185, true),
        (OWN, "Thistledown", "avatar_12_wolf", 27, RankType.Manager, 1_284_350, 145, true),
        (2006, "<b>Beaver Joe", "avatar_16_beaver", 8, RankType.Rookie, 20_000, 0, false),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("CommunityPopup", static () => Build(),
            Showing("Doors", static popups => popups.Show<CommunityPopup>()),
            new ExhibitState("Locked", static node =>
            {
                UserManager.Instance.Information = new UserInformation { UserID = OWN, Level = 3 };
                Popups(node).Show<CommunityPopup>();
            })),
        new("CommunitySearchCreateEditPopup", static () => Build(),
            Showing("Search", static popups =>
            {
                popups.Show(new CommunityTask(CommunitySearchCreateEditState.Search));
                var lane = popups.Find<SearchSection>().First();
                lane.AddComponent(new RunOnStart(() => lane.Show(m_Found)));
            }),
            Showing("Sizes", static popups =>
            {
                popups.Show(new CommunityTask(CommunitySearchCreateEditState.Search));
                popups.AddComponent(new RunOnStart(() => popups.Find<Button>().First(static button => button.Name == "ClubSizeButton").Press()));
            }),
            Showing("Create", static popups => popups.Show(new CommunityTask(CommunitySearchCreateEditState.Create)))),
        new("CommunityLocationSelectorPopup", static () => Build(),
            Showing("Open", static popups => popups.Show(new LocationChoice(CommunityManager.Instance.Config.Locations[1], static _ => { })))),
        new("CommunityChallengeResultPopup", static () => Build(hasClub: true),
            Showing("Won", static popups => popups.Show(Result(isEarned: true))),
            Showing("Locked", static popups => popups.Show(Result(isEarned: false)))),
        new(
            "CommunityChallengeCompletedPopup",
            static () => Build(hasClub: true),
            Showing("Full", static popups => popups.Show<CommunityChallengeCompletedPopup>())),
        new(
            "CommunityTutorialPopup", static () => Build(hasClub: true), Showing("Open", static popups => popups.Show<CommunityTutorialPopup>())),
        new("CommunityProfilePopup", static () => Build(hasClub: true),
            Showing("Fair", static popups => popups.Show(new CommunityToSee())),
            Showing("Fair moves", static popups =>
            {
                CommunityChallengeManager.Instance.Seen = CommunityChallengeManager.Instance.Seen with { Progress = 900, Personal = 100 };
                popups.Show(new CommunityToSee());
            }),
            Showing("Fair over", static popups =>
            {
                CommunityChallengeManager.Instance.CurrentChallenge!.EndTime = 0;
                popups.Show(new CommunityToSee());
            }),
            Showing("Rosettes", static popups =>
            {
                popups.Show(new CommunityToSee());
                popups.AddComponent(new RunOnStart(() => popups.Find<PressArea>().First(static area => area.Name == "Rosettes").Press()));
            }),
            Showing("Members", static popups => popups.Show(new CommunityToSee(Room: CommunityRoom.Members))),
            Showing("Alone", static popups =>
            {
                CommunityManager.Instance.UserCommunity!.Members.RemoveAll(static member => member.UserId != OWN);
                CommunityManager.Instance.UserCommunity.MinimumChips = 100_000;
                popups.Show(new CommunityToSee(Room: CommunityRoom.Members));
            }),
            Showing("Menu", static popups =>
            {
                popups.Show(new CommunityToSee(Room: CommunityRoom.Members));
                popups.AddComponent(new RunOnStart(() => popups.Find<CommunityMembersView>().First().OpenMenu(2004)));
            }),
            Showing("Talk", static popups =>
            {
                Talk();
                popups.Show(new CommunityToSee(Room: CommunityRoom.Talk));
                popups.AddComponent(new RunOnStart(() => ChatExhibits.ShowInput(popups)));
            })),
    ];

    private static FairResult Result(bool isEarned)
    {
        string[] metals = ["ruby", "diamond", "gold", "silver", "bronze"];
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList =
            [
                .. metals.Select(static (metal, i) => new ItemData
                {
                    ItemId = ItemIds.CLUB_CHESTS + i,
                    ImageUrl = $"art/items/chest_club_{metal}",
                    ChestRewards = [Prize.Chips(20_000), Prize.BoardMoney(60)],
                }),
            ],
        });
        AchievementLevelData[] chests = [new() { Title = "L", Target = 8_000, Rewards = [Prize.Item(ItemIds.CLUB_CHESTS + 2)] }];
        return new(new()
        {
            LastChallengeId = 1,
            IsChestClaimable = isEarned,
            IsCompleted = isEarned,
            Missed = chests,
            Tier = isEarned ? new() { LanguageKeyTierName = "gold", Achievement = new() { Levels = chests } } : null,
            TotalCommunityPoints = 11_730,
            TotalIndividualContribution = isEarned ? 402 : 16,
            CommunityRank = 3,
            TrophyKey = isEarned ? TrophyKeys.GOLD : "",
            UserScores =
            [
                .. m_Members.Select((one, i) => new UserScore
                {
                    UserId = one.Id,
                    Name = one.Name,
                    AvatarUrl = "art/avatars/" + one.Face,
                    PersonalContribution = i < 5 ? 1_910 / (i * i + 1) : 0,
                    Rewards = i < metals.Length ? [Prize.Item(ItemIds.CLUB_CHESTS + i)] : [],
                }),
            ],
        });
    }

    private static readonly CommunitySearchResponseData m_Found = new()
    {
        Communities =
        [
            Club(1, "Hedge Club", Badge(0, 5, 5, 3), CommunityType.Open, 5, 23, 62_400_000),
            Club(2, "River Rats", Badge(1, 7, 6, 7), CommunityType.InviteOnly, 12, 41, 118_000_000, needed: 100_000),
            Club(3, "Tea at Eight", Badge(2, 1, 5, 5), CommunityType.Open, 5, 17, 9_800_000),
            Club(4, "Acorn Street", Badge(7, 2, 3, 2), CommunityType.Open, 5, 50, 204_000_000),
            Club(5, "Moonlighters", Badge(6, 6, 3, 6), CommunityType.Closed, 5, 38, 71_200_000),
            Club(6, "<b>Fungi Fun Guys", Badge(4, 4, 1, 4), CommunityType.Open, 30, 8, 2_100_000),
        ],
    };

    internal static Node Build(bool hasClub = false)
    {
        var lobby = LobbyExhibits.With([new CommunityHUDButton { Place = HudPlace.Club }]);
        Fill(hasClub);
        return lobby;
    }

    internal static void Fill(bool hasClub)
    {
        var manager = CommunityManager.Instance;
        SocialLayerManager.Instance.UserZoneStatus = UserZoneStatus.Connected;
        manager.Apply(new CommunityGetConfigResponseData
        {
            Config = new()
            {
                CreatePriceValue = 100,
                MaxMembers = 50,
                MinimumLevelRequiredCreatingCommunity = 5,
                MinimumLevelRequiredJoiningCommunity = 5,
                SideImageLeft = "art/items/chest_club_emerald",
                SideImageRight = "art/prizes/rosette_diamond",
            },
            Locations =
            [
                .. ((string[])["WORLD", "EUROPE", "NORTH_AMERICA", "SOUTH_AMERICA", "AFRICA", "ASIA", "OCEANIA"])
                    .Select(static (place, i) => new CommunityLocation
                    {
                        CommunityLocationId = i + 1,
                        NameLanguageKey = "LOCATION_" + place,
                    }),
            ],
            BadgeParts =
            [
                .. m_Colours.Select(static (colour, i) => new CommunityBadgePart
                {
                    PartId = 1 + i,
                    Type = CommunityBadgePartType.Background,
                    Color = colour,
                }),
                .. m_Patterns.Select(static (pattern, i) => new CommunityBadgePart
                {
                    PartId = 21 + i,
                    Type = CommunityBadgePartType.Pattern,
                    ImageUrl = "art/crests/pattern_" + pattern,
                }),
                .. m_Colours.Select(static (colour, i) => new CommunityBadgePart
                {
                    PartId = 41 + i,
                    Type = CommunityBadgePartType.PatternColor,
                    Color = colour,
                }),
                .. m_Signs.Select(static (sign, i) => new CommunityBadgePart
                {
                    PartId = 61 + i,
                    Type = CommunityBadgePartType.Token,
                    ImageUrl = "art/crests/sign_" + sign,
                }),
            ],
        });
        if (!hasClub) return;
        manager.Apply(new CommunityData
        {
            CommunityId = 1,
            Name = "Hedge Club",
            Description = "We call, we laugh, we do it all again.",
            DescriptionKey = "ABOUT_HEDGE_CLUB",
            MinimumLevel = 5,
            MaximumMembers = 50,
            LocationId = 1,
            Badge = Badge(0, 5, 5, 3),
            CommunityRank = 3,
            Trophies =
            [
                new() { TrophyKey = TrophyKeys.BRONZE, Amount = 4 },
                new() { TrophyKey = TrophyKeys.SILVER, Amount = 2 },
                new() { TrophyKey = TrophyKeys.GOLD, Amount = 1 },
            ],
            Members =
            [
                .. m_Members.Select(static one => new CommunityMember
                {
                    UserId = one.Id,
                    Name = one.Name,
                    AvatarUrl = "art/avatars/" + one.Face,
                    Level = one.Level,
                    Rank = one.Rank,
                    Chips = one.Chips,
                    Contribution = one.Points,
                }),
            ],
        });
        (string, int)[] sizes = [("XS", 200), ("S", 1_000), ("M", 3_000), ("L", 8_000), ("XL", 20_000), ("XXL", 50_000)];
        (string, int)[] metals = [("bronze", 30), ("silver", 120), ("gold", 300), ("diamond", 700), ("ruby", 1_500), ("emerald", 3_000)];
        CommunityChallengeManager.Instance.Apply(new CommunityGetChallengeInfoResponseData
        {
            Challenge = new()
            {
                ChallengeId = 1,
                Progress = 3_412,
                PersonalProgress = 145,
                PointsForWin = 8,
                CanParticipate = true,
                EndTime = TimeManager.Instance.GetLongServerTimeSeconds() + 224_400,
                Levels = [.. sizes.Select(static size => new CommunityChallengeLevel { Title = size.Item1, Target = size.Item2 })],
                Tiers =
                [
                    .. metals.Select(static metal => new CommunityChallengeTier { LanguageKeyTierName = metal.Item1, Target = metal.Item2 }),
                ],
            },
        });
        OnlineUsers.Instance.Apply(new PlayerStatusUpdate
        {
            userUpdateList =
            [
                .. m_Members.Where(static one => one.IsHere).Select(static one => new SFSGameServerUser
                { userId = one.Id, teamId = 1, level = one.Level, chips = one.Chips }),
            ],
        });
    }

    private static void Talk()
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        CommunityTalk.Instance.Apply(new CommunityInitData
        {
            Community = CommunityManager.Instance.UserCommunity!,
            Messages =
            [
                Line(
                    MessageType.GoodHandWon,
                    2002,
                    500,
                    "",
                    (TalkArguments.SENDER, "Marigold"),
                    (TalkArguments.HAND, "fullhouse"),
                    (TalkArguments.CHIPS, "1,240,000"),
                    (TalkArguments.TABLE, "CASH_TABLE_3")),
                Line(MessageType.MVPChanged, 2002, 450, "", (TalkArguments.SENDER, "Marigold")),
                Line(MessageType.Free, 2003, 400, "Nobody bluffs like Marigold."),
                Line(MessageType.Free, OWN, 300, "I have the scars to prove it!"),
                Line(MessageType.CommunityChallengeEnded, 0, 400, "", (TalkArguments.PLACE, "3")),
                Line(MessageType.CommunityChallengeStarted, 0, 400, ""),
                Line(MessageType.RequestJoin, 3001, 200, "",
                    (TalkArguments.SENDER, "<b>Дмитрий"),
                    (TalkArguments.SENDER_FACE, "art/avatars/avatar_13_redpanda"),
                    (TalkArguments.SENDER_LEVEL, "5")),
                Line(
                    MessageType.JoinTable,
                    2001,
                    1,
                    "",
                    (TalkArguments.SENDER, "Bramble"),
                    (TalkArguments.GAME, "501"),
                    (TalkArguments.LOCATION, "1")),
            ],
        });

        Message Line(MessageType type, int sender, long ago, string words, params ReadOnlySpan<(string Name, string Value)> more)
        {
            var line = new Message(words, type) { Sender = sender, Timestamp = now - ago };
            foreach (var (name, value) in more) line.Args[name] = value;
            return line;
        }
    }

    private static CommunityBadge Badge(int ground, int pattern, int colour, int sign) =>
        new(1 + ground, 21 + pattern, 41 + colour, 61 + sign);

    /// <param name="needed">The chips that players need to join.</param>
    private static SearchedCommunity Club(
        int id, string name, CommunityBadge badge, CommunityType type, int level, int members, long chips, long needed = 0) =>
        new()
        {
            CommunityId = id,
            Name = name,
            Badge = badge,
            CommunityType = type,
            MinimumLevel = level,
            MinimumChips = needed,
            MemberCount = members,
            MaximumMembers = 50,
            TotalChips = chips,
        };

    private static PopupLayer Popups(Node node) => node.Find<PopupLayer>().First();

    private static ExhibitState Showing(string name, Action<PopupLayer> show) => new(name, node => show(Popups(node)));
}
