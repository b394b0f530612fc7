using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Cups;

/// <summary>Exhibits of everything about cups, with sample players.</summary>
public static class CupsExhibits
{
    private static readonly TournamentVisuals m_Special =
        new() { TournamentSpecial = true, TournamentColor = "5B4FB0", TournamentLogoUrl = "art/icons/star" };
    private static readonly KeptSeat m_Friend = new(new() { UserId = 2, NickName = "Marigold", Avatar = "lady", Level = 41 }, "501");

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("SitNGoPopup", static () => new Node { Stretch = 0, Content = { new Backdrop() } },
            new ExhibitState("Open", static _ => PopupManager.Instance.Show(new CupOffer(Table()))),
            new ExhibitState("Locked", static _ => PopupManager.Instance.Show(new CupOffer(Table(level: 60)))),
            new ExhibitState("Of the day", static _ => PopupManager.Instance.Show(new CupOffer(Table(isOfTheDay: true)))),
            new ExhibitState("Special", static _ => PopupManager.Instance.Show(new CupOffer(WithTicket(Table(look: m_Special, isOfTheDay: true))))),
            new ExhibitState("Only the winner", static _ => PopupManager.Instance.Show(new CupOffer(Table(second: 0)))),
            new ExhibitState("Announced", static _ => PopupManager.Instance.Show(new CupOffer(WithTicket(Table(isSoon: true))))),
            new ExhibitState("With a ticket to win", static _ => PopupManager.Instance.Show(new CupOffer(WithTicket(Table())))),
            new ExhibitState("Beside a friend", static _ => BesideFriend(new CupOffer(Table()) { Friend = m_Friend })),
            new ExhibitState("Beside a friend, locked", static _ => BesideFriend(new CupOffer(Table(level: 60)) { Friend = m_Friend })),
            new ExhibitState("Beside a friend, with a ring", static _ =>
            {
                RingExhibits.FillTray();
                RingExhibits.Offer([Table()]);
                BesideFriend(new CupOffer(Table()) { Friend = m_Friend });
            })),
        new("Cup cards", static () =>
        {
            Tournament[] tables = [Table(), Table(level: 60), Wheel(), Wheel(m_Special)];
            tables[1].State = TournamentState.Locked;
            RingExhibits.FillTray();
            RingExhibits.Offer(tables);
            var cards = new Row { Spacing = 60 };
            cards.Add([.. tables.Select(CupCards.Make)]);
            return new Node { Stretch = 0, Content = { new Backdrop(), cards } };
        }),
        new("WaitingForPlayersPopup", static () => Sample(7_500, 0, 7_500, 7_500, 0),
            new ExhibitState("Some", static node => PopupManager.Instance.Show(new WaitingRoom(Of(node), new(Of(node), PopupManager.Instance)))),
            new ExhibitState("Starting", static node =>
            {
                var cup = new Cup(Of(node), PopupManager.Instance);
                PopupManager.Instance.Show(new WaitingRoom(Of(node), cup));
                cup.CountDown(5);
            })),
        new("TournamentResultPopup", static () => Sample(0, 0, 37_500, 0, 0),
            new ExhibitState("Won", static node => Show(node, 0, 32_000, 240)),
            new ExhibitState("Won, a ring before the next gem", static node =>
            {
                RingExhibits.FillTray();
                RingExhibits.Offer([Wheel(), Of(node).Tournament]);
                PopupManager.Instance.Show(new TournamentResult(
                    Of(node), new SitNGoResultData { prize = 32_000, experienceGained = 240 }));
            }),
            new ExhibitState("Won, a cup before the ticket", static node =>
            {
                WithTicket(Of(node).Tournament);
                PopupManager.Instance.Show(new TournamentResult(
                    Of(node), new SitNGoResultData { prize = 20_000, experienceGained = 240 }));
            }),
            new ExhibitState("Second", static node => Show(node, 1, 13_000, 120)),
            new ExhibitState("Out", static node => Show(node, 3, 0, 60))),
        new("SpinAndPlayPopup", static () => new Node { Stretch = 0, Content = { new Backdrop() } },
            new ExhibitState("Open", static _ => PopupManager.Instance.Show(new SpinOffer(Wheel(), 0))),
            new ExhibitState("Locked", static _ => PopupManager.Instance.Show(new SpinOffer(Wheel(level: 60), 0))),
            new ExhibitState("Special", static _ => PopupManager.Instance.Show(new SpinOffer(WithTicket(Wheel(m_Special)), 0))),
            new ExhibitState("Beside a friend", static _ => BesideFriend(new SpinOffer(Wheel(), 1) { Friend = m_Friend })),
            new ExhibitState("Beside a friend, locked", static _ => BesideFriend(new SpinOffer(Wheel(level: 60), 1) { Friend = m_Friend }))),
        new("SpinAndPlaySpinnerPopup", static () => SampleTable.Make(SampleTable.Room(1, 50, 2_500, 2_500, 2_500), kind: Wheel()),
            new ExhibitState("Turning", static node =>
            {
                var spun = new SpinAndPlaySpinData { prize = 240_000, prizes = [.. Drawn(2_000).Select(static prize => new SpinPrizeData(0, prize, 0))] };
                PopupManager.Instance.Show(new PrizeSpin(Of(node), spun));
            })),
        new("Table with a wheel", static () =>
        {
            var room = SampleTable.Room(1, 50, 3_125, 2_050, 2_100);
            (room.tourneyStarted, room.spinAndPlayPrize) = (true, 240_000);
            var game = SampleTable.Make(room, kind: Wheel());
            game.AddComponent(new Cup(game, PopupManager.Instance));
            return game;
        }),
        new("Table in its own colours", static () =>
        {
            var look = new TournamentVisuals
            {
                TableInsideColor = "#E8506A",
                TableGlowColor = "#E8506A",
                TableBackgroundColor = "#E8506A",
                BokehTinyColor = "#FFF6E0",
                BokehMediumColor = "#FFE9A8",
                BokehLargeColor1 = "#E8506A",
                GardenCornerUrl = "art/fx/sprig",
                TableLogoLeftUrl = "art/lobby/feature_sitngo",
                TableLogoRightUrl = "art/lobby/feature_sitngo",
            };
            return SampleTable.Make(SampleTable.Room(3, 50, 5_000, 650, 0, 2_400, 8_000), TableExhibits.TwoPots(), Table(look: look));
        }, TableExhibits.From(TableExhibits.SHOWDOWN)),
        new("Table with a cup", static () =>
        {
            var room = SampleTable.Room(2, 50, 11_500, 0, 15_750, 0, 10_250);
            room.tourneyStarted = true;
            var game = SampleTable.Make(room, kind: Table());
            game.AddComponent(new Cup(game, PopupManager.Instance));
            return game;
        }, BlindsRise("Blinds rise", 1), BlindsRise("High blinds", 9)),
    ];

    private static ExhibitState BlindsRise(string name, int level) => new(name, node => Stage.Current.Root.DelayedAction(() =>
    {
        var blinds = Of(node).Tournament.Template.BlindLevels[level];
        Of(node).GetComponent<Cup>()!.RaiseBlinds(new() { smallBlind = blinds.SmallBlind, bigBlind = blinds.BigBlind, blindLevel = level });
    }, 0.3f));

    /// <summary>Shows a seat beside a friend. That needs a connection to the social server.</summary>
    private static void BesideFriend<TPopup>(IPopupArguments<TPopup> seat) where TPopup : BasePopup, new()
    {
        SocialLayerManager.Instance.UserZoneStatus = UserZoneStatus.Connected;
        PopupManager.Instance.Show(seat);
    }

    /// <summary>Lets players win a ticket at a table, for which they have already won two cups.</summary>
    private static Tournament WithTicket(Tournament table)
    {
        var ticket = new ItemData
        {
            ItemId = ItemIds.ACORN_TICKET,
            Type = ItemTypes.CONSUMABLE,
            LanguageKeyName = "TICKET_ACORN",
            ImageUrl = "art/items/ticket_acorn",
        };
        ItemManager.Instance.Apply(new ItemsResult { ItemList = [ticket] });
        // The names of tags usually come from the server, and replace those that were set before.
        ticket.TagNames = [ItemTags.TICKET];
        TournamentAchievementManager.Instance.Apply(new RingProgressResult
        {
            Rings =
            [
                new()
                {
                    Type = MissionTypes.TICKET,
                    Locations = [table.SaloonId],
                    Progress = 2,
                    Levels = [new() { Level = 1, Target = 3, Rewards = [Prize.Item(ItemIds.ACORN_TICKET)] }],
                },
            ],
        });
        return table;
    }

    private static PokerGame Sample(params long[] stacks) => SampleTable.Make(SampleTable.Room(2, 50, stacks), kind: Table());

    private static PokerGame Of(Node node) => (PokerGame)node;

    private static void Show(Node node, int place, long prize, long experience) =>
        PopupManager.Instance.Show(new TournamentResult(Of(node), new SitNGoResultData { place = place, prize = prize, experienceGained = experience }));

    private static long[] Drawn(long buyIn) => [.. ((long[])[2, 3, 5, 10, 120, 240, 1_000]).Select(multiple => multiple * buyIn)];

    /// <param name="look">The look of a special wheel, which has only one buy-in and fewer prizes.</param>
    internal static Tournament Wheel(TournamentVisuals? look = null, int level = 0) => new()
    {
        Visuals = look,
        Uid = "wheel",
        SaloonId = 3001,
        LanguageKeyName = look is null ? "SPIN_AND_PLAY_1" : "SPIN_AND_PLAY_2",
        Type = TournamentType.SpinAndPlay,
        State = TournamentState.Open,
        Template = new()
        {
            SeatCount = 3,
            Level = level,
            UnlockPrice = 60,
            MinBuyInValue = 2_000,
            TournamentStartingChips = 2_500,
            BlindRaiseAfterSeconds = 120,
            BlindLevels = [.. ((long[])[50, 75, 125, 250, 375, 500, 1_000]).Select(static small => new BlindLevel(small, 2 * small))],
            SpinAndPlayConfigs = [.. (look is null ? (long[])[2_000, 10_000, 50_000, 250_000] : [5_000]).Select(buyIn => new SpinAndPlayConfig
            {
                Buyin = buyIn,
                MaxPrize = (look is null ? 1_000 : 500) * buyIn,
                Prizes = look is null ? Drawn(buyIn) : [.. ((long[])[2, 4, 25, 100, 500]).Select(multiple => multiple * buyIn)],
                XpMultiplier = 1,
                LpMultiplier = 1,
            })],
        },
    };

    internal static Tournament Table(int level = 0, TournamentVisuals? look = null, long second = 13_000, bool isOfTheDay = false, bool isSoon = false) => new()
    {
        LimitedTime = isOfTheDay || isSoon,
        StartTime = isSoon ? TimeManager.Instance.GetLongServerTimeSeconds() + TimeManager.TIME_ONE_DAY_IN_SECONDS / 2 : 0,
        EndTime = isOfTheDay || isSoon ? TimeManager.Instance.GetLongServerTimeSeconds() + TimeManager.TIME_ONE_DAY_IN_SECONDS - 60 : 0,
        Visuals = look,
        Uid = "cup",
        SaloonId = 2001,
        LanguageKeyName = "SIT_AND_GO_1",
        Type = TournamentType.SitNGo,
        State = TournamentState.Open,
        Template = new()
        {
            Level = level,
            UnlockPrice = 60,
            SeatCount = 5,
            XpMultiplier = 1,
            LpMultiplier = 1,
            MinBuyInValue = 10_000,
            MaxBuyInValue = 10_000,
            RingPoints = 1,
            TournamentStartingChips = 7_500,
            BlindRaiseAfterSeconds = 180,
            PrizeDistribution = [32_000, second],
            BlindLevels = [.. ((long[])[50, 75, 125, 250, 375, 500, 1_000, 1_500, 2_500, 5_000]).Select(static small => new BlindLevel(small, 2 * small))],
        },
    };
}
