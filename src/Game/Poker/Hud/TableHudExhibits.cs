using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Exhibits of the player's controls at a table, in front of the garden.</summary>
public static class TableHudExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("PokerDecisionView", static () => InGarden(new PokerDecisionView()),
            Turn("Call or raise", 25_000, 50_000),
            new ExhibitState("Raise", static node => Raise(node, 25_000, 50_000)),
            Turn("Check or bet", 0, 5_000),
            Turn("All in or fold", 300_000, 325_000),
            Turn("No raise", 25_000, 50_000, mayRaise: false)),
        new("PreDecisions", static () => InGarden(new PreDecisions()),
            Choices("Call", 4_500),
            Choices("Check", 0)),
        new("ShowCardsView", static () => InGarden(new ShowCardsView()),
            new ExhibitState("Asked", static node => node.Find<ShowCardsView>().Single().Show(3))),
        new("MultiTableSelector", static () => ThreeTables()),
        new("TablePlaces", static () => WithPlaces(isUsersTurn: false), new ExhibitState("Own turn", static node =>
        {
            node.Clear();
            node.Add(WithPlaces(isUsersTurn: true));
        })),
        Over("HandRankingPopup", static popups => popups.Show(new HandRanking())),
        Over("LastHandResultPopup", static popups => popups.Show(new LastHandResult(LastHand, Text.Key("CASH_TABLE_3"), SampleHand.Read("Ah 9h")))),
        Over("CashGameWaitingForPlayersPopup", static popups => popups.Show(new WaitingForPlayers(LonelyTable()))),
    ];

    /// <summary>Makes three tables: one on the screen, one where it is the player's turn, and one where the player has folded.</summary>
    internal static Node ThreeTables(bool isUsersTurn = false)
    {
        DataPairManager.Instance.Init([new(CommonSettings.MOST_TABLES, "4")]);
        PokerTables.Offer();
        long[] stacks = [362_300, 96_000, 1_167_000, 287_750, 465_500, 154_250, 640_000, 50_000, 351_900];
        var room = SampleTable.Room(4, 500, stacks);
        var here = new SampleHand(4, 1, stacks).Blinds(500, 1_000).Deal("7s 7d").Call(4).Fold(5).Call(0).Moment("now").Open("4h 9d Ks");
        if (isUsersTurn) here.Turn(4);
        var calls = new SampleHand(4, 1, stacks).Blinds(500, 1_000).Deal("Ah Kh").Moment("now").Turn(4);
        var folded = new SampleHand(4, 1, stacks).Blinds(500, 1_000).Deal("9c 2h").Fold(4).Moment("now").Turn(5);
        var selector = new MultiTableSelector();
        var all = new Node { Stretch = 0 };
        foreach (var (hand, place) in (ReadOnlySpan<(SampleHand, int)>)[(here, 0), (calls, 1), (folded, 2)])
        {
            var game = SampleTable.Make(room, hand);
            game.Y = -6_000 * place;
            game.GetComponent<SampleTable>()!.PlayFrom("now");
            all.Add(game);
            selector.OnGameActivated(game);
        }
        selector.OnGameActivated((PokerGame)all.Children[0]);
        all.Add(selector);
        return all;
    }

    /// <summary>Makes three tables with the buttons beside them.</summary>
    /// <param name="more">Buttons in addition to the usual ones.</param>
    internal static Node WithPlaces(bool isUsersTurn, params IEnumerable<BaseHUDButton> more)
    {
        UserManager.Instance.Information = new UserInformation { UserID = 0, Level = 27, Chips = 819_000, HalvestraMoney = 4_620 };
        return new Node
        {
            Stretch = 0,
            Content =
            {
                ThreeTables(isUsersTurn),
                new TablePlaces([.. Places(), .. more], () => isUsersTurn),
                new TableTools(new HudExhibits.SteadyLine()),
            },
        };
    }

    private static PokerGame LonelyTable()
    {
        var room = SampleTable.Room(4, 500, 0, 0, 0, 0, 200_000, 0);
        var game = SampleTable.Make(room);
        game.Table.Seats.Fill(room.seatIndex, room.playerData);
        return game;
    }

    private static PokerDevideWinningsData LastHand
    {
        get
        {
            var data = SocketRecord.Read<PokerDevideWinningsData>(new SampleHand(4, 3, 50_000, 50_000, 50_000, 50_000, 50_000, 50_000).Blinds(500, 1_000)
                .Raise(0, 50_000).Raise(1, 50_000).Raise(2, 50_000).Raise(3, 50_000).Raise(4, 49_500)
                .Win((4, "straight", "Ah 9h", "Ah Kh Qd Jc Ts", [262_500]), (0, "trips", "Tc Th", "Tc Th Ts Kh Qd", []),
                    (1, "twopairs", "Qs Kd", "Kd Kh Qs Qd Jc", []), (2, "pair", "Jh 8h", "Jh Jc Kh Qd Ts", []), (3, "", "", "", []))
                .Messages[^1].Payload);
            string[] names =
                ["Bramble", "Marigold", "Oskar V.", "İpek", "Thistledown"], faces = ["13_redpanda", "01_nana", "02_captain", "05_leyla", "12_wolf"];
            foreach (var player in data.lastHandResult)
                (player.name, player.avatarUrl, player.userId) = (names[player.index], "avatar_" + faces[player.index], player.index == 4 ? -1 : player.index);
            data.TableCards = SampleHand.Read("Kh Ts Jc Qd 3c");
            return data;
        }
    }

    private static IReadOnlyList<BaseHUDButton> Places() =>
    [
        new VillageButton(VillageButton.Thing("bank", 116), static () => { }) { Place = HudPlace.Bank, Plate = Amounts.Percent(76) },
        new VillageButton(VillageButton.Thing("notices", 122), static () => { }) { Place = HudPlace.Notices, Plate = "3 / 7", Waiting = 2 },
        new VillageButton(VillageButton.Thing("tent", 120), static () => { }) { Place = HudPlace.Tent, Plate = Text.Key("FREE"), IsFree = true },
        new RoundHUDButton("icons/chat", static () => { }) { Place = HudPlace.Chat, People = 1 },
        new RoundHUDButton("icons/emoji", static () => { }) { Place = HudPlace.Emoticons },
        new RoundHUDButton("icons/friends", static () => { }) { Place = HudPlace.Friends },
        new RoundHUDButton("icons/club", static () => { }) { Place = HudPlace.Club, People = 2 },
    ];

    private static Exhibit Over(string name, Action<IPopupManager> show) => new(name, () =>
    {
        var popups = new PopupLayer();
        show(popups);
        return InGarden(popups);
    });

    private static Node InGarden(Node content) => new()
    {
        Stretch = 0,
        Content = { new Image("scenes/garden") { Stretch = 0, Scaling = Scaling.Cover }, content },
    };

    private static ExhibitState Choices(string name, long price) => new(name, node =>
    {
        var choices = node.Find<PreDecisions>().Single();
        choices.Price = price;
        choices.Show();
    });

    private static ExhibitState Turn(string name, long call, long least, bool mayRaise = true) =>
        new(name, node => Show(node, call, least, mayRaise));

    private static void Raise(Node node, long call, long least)
    {
        Show(node, call, least, mayRaise: true);
        node.Find<PokerDecisionView>().Single().Raise();
    }

    private static void Show(Node node, long call, long least, bool mayRaise) =>
        node.Find<PokerDecisionView>().Single().ShowPokerDecision(new PokerTurnStartData
        {
            CallAmount = call,
            MinRaise = least,
            MaxRaise = mayRaise ? 265_500 : Math.Min(call, 265_500),
            ChipsAmount = 265_500,
            PotAmount = 112_500,
            RaiseSteps = 5_000,
            TurnTime = 15,
        });
}
