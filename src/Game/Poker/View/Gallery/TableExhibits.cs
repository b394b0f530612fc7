using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Exhibits of tables in many moments of a hand, and with different numbers of seats.</summary>
public static class TableExhibits
{
    internal const string MY_TURN = "my turn", SHOWDOWN = "showdown";

    private const string DEAL = "deal", FLOP = "flop", RAISED = "raised";
    private const string ALL_IN = "all in", BETS = "bets", SHOWN = "shown", MARKED = "marked";

    private static readonly long[] m_Nine = [437_300, 96_000, 1_242_000, 287_750, 278_000, 166_750, 640_000, 25_000, 351_900];
    private static readonly long[] m_Five = [5_000, 650, 0, 2_400, 8_000];
    private static readonly long[] m_Two = [0, 5_000, 8_000, 0, 0];
    private static readonly int[] m_Sizes = [2, 3, 4, 5, 6, 8, 9];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Table", static () => SampleTable.Make(SampleTable.Room(4, 2_500, m_Nine), StraightWins()),
            From(DEAL), From(FLOP), From(MY_TURN), From(RAISED), From(SHOWDOWN),
            new ExhibitState("experience", static node => node.GetComponent<SampleTable>()!.PlayFrom(MY_TURN, GainExperience)),
            new ExhibitState("topped off", static node => node.GetComponent<SampleTable>()!.PlayFrom(DEAL, () => TopOff((BaseGame)node)))),
        new("Banner over a hand", static () =>
            new Node { Stretch = 0, Content = { SampleTable.Make(SampleTable.Room(4, 2_500, m_Nine), StraightWins()), new PopupLayer() } },
            new ExhibitState("Level", static node => node.Find<PopupLayer>().Last().Show(
                new Reward(RewardType.Chips, Text.Key("LEVEL_X", ("LEVEL", "27")), 50_000) { IsOverHand = true }))),
        new("Table with two pots", static () => SampleTable.Make(SampleTable.Room(3, 50, m_Five), TwoPots()),
            From(DEAL), From(ALL_IN), From(SHOWDOWN)),
        new("Table with a shared pot", static () => SampleTable.Make(SampleTable.Room(0, 50, m_Five), SharedPot()), From(SHOWDOWN)),
        new("Table, alone", static () => SampleTable.Make(SampleTable.Room(2, 50, 0, 0, 20_000, 0, 0))),
        new("Table, the other one broke", static () => SampleTable.Make(SampleTable.Room(2, 50, m_Two), TakesAll()), From(SHOWDOWN)),
        new("Table, one folded", static () => SampleTable.Make(SampleTable.Room(2, 50, 0, 5_000, 8_000, 6_000, 0), FoldsAndTakesAll()), From(SHOWDOWN)),
        new("Table, come in during a hand", static () => SampleTable.Make(InAHand())),
        new("Table, away", static () => SampleTable.Make(Away())),
        new("Table with marks", static () => SampleTable.Make(SampleTable.Room(4, 2_500, m_Nine), Marked()), From(MARKED)),
        new("Table, a quick hand", static () => SampleTable.Make(SampleTable.Room(3, 50, m_Five), NobodyCalls()), From(SHOWDOWN)),
        new("Table, a shown bluff", static () => SampleTable.Make(SampleTable.Room(3, 50, m_Five), ShowsBluff()), From(SHOWDOWN)),
        .. m_Sizes.Select(static seats => new Exhibit($"Table for {seats}",
            () => SampleTable.Make(SampleTable.Room(0, 2_500, Stacks(seats)), Crowded(seats)), From(BETS), From(SHOWN))),
    ];

    private static void GainExperience() =>
        UserEvents.OnExperienceChangedInPoker.Raise(new ExperienceData(20, 40, 60, 100, 0), SampleTable.GAME_ID);

    private static void TopOff(BaseGame game) => game.Table.TopOff(new AutoTopoffData { deducted_amount = 200_000 });

    internal static ExhibitState From(string moment) => new(moment, node => node.GetComponent<SampleTable>()!.PlayFrom(moment));

    /// <summary>Five players see the fourth table card, and the local player raises with a straight.</summary>
    private static SampleHand StraightWins() => new SampleHand(4, 3, m_Nine).Blinds(2_500, 5_000).Moment(DEAL).Deal("Ah 9h")
        .Fold(6).Call(7).Fold(8).Raise(0, 12_500).Fold(1).Call(2).Fold(3).Call(4).Call(5).Call(7)
        .Moment(FLOP).Open("Kh Ts Jc").Call(4).Call(5).Call(7).Call(0).Call(2)
        .Open("Qd").Call(4).Call(5).Raise(7, 12_500).Call(0).Raise(2, 25_000).Moment(MY_TURN).Turn(4)
        .Moment(RAISED).Raise(4, 62_500).Fold(5).Call(0).Call(2)
        .Open("3c").Call(4).Call(0).Call(2).Reveal(7, "Tc Th").Reveal(0, "Qs Kd").Reveal(2, "Jh 8h")
        .Moment(SHOWDOWN).Win((4, "straight", "Ah 9h", "Ah Kh Qd Jc Ts", [112_500, 150_000]));

    /// <summary>A short stack wins the main pot, another player the side pot, and a third gets back what nobody called.</summary>
    internal static SampleHand TwoPots() => new SampleHand(3, 4, m_Five).Blinds(50, 100).Moment(DEAL).Deal("Kd Qd")
        .Raise(3, 400).Call(4).Fold(0).Raise(1, 550).Call(3).Call(4)
        .Open("Kh 8h 3c").Raise(3, 1_000).Raise(4, 3_000).Moment(ALL_IN).Call(3)
        .Reveal(1, "3d 3s").Reveal(3, "Kd Qd").Reveal(4, "Ac Jc").Open("4d").Open("Js")
        .Moment(SHOWDOWN).Win((1, "trips", "3d 3s", "3d 3s 3c Kh Js", [2_000]), (3, "pair", "Kd Qd", "Kd Kh Qd Js 8h", [0, 3_500]));

    /// <summary>Two players share the pot, so each gets back as much as they have put in.</summary>
    private static SampleHand SharedPot() => new SampleHand(0, 4, m_Five).Blinds(50, 100).Deal("Kd Qd").Fold(3).Fold(4).Call(0).Call(1)
        .Open("Kh 8h 3c").Raise(0, 200).Call(1).Open("4d").Open("9s").Reveal(0, "Kd Qd").Reveal(1, "Kc Qs")
        .Moment(SHOWDOWN).Win((0, "pair", "Kd Qd", "Kd Kh Qd 9s 8h", [300]), (1, "pair", "Kc Qs", "Kc Kh Qs 9s 8h", [300]));

    private static SampleHand TakesAll() => new SampleHand(2, 2, m_Two).Blinds(50, 100).Deal("Kd Ks").Raise(1, 4_950).Call(2)
        .Reveal(1, "Ac Jc").Reveal(2, "Kd Ks").Open("Kh 8h 3c").Open("4d").Open("9s").Moment(SHOWDOWN).Win((2, "trips", "Kd Ks", "Kd Kh Ks 9s 8h", [10_000]));

    private static SampleHand FoldsAndTakesAll() =>
        new SampleHand(2, 3, [0, 5_000, 8_000, 6_000, 0]).Blinds(50, 100).Deal("Kd Ks").Fold(3).Raise(1, 4_950).Call(2)
        .Reveal(1, "Ac Jc").Reveal(2, "Kd Ks").Open("Kh 8h 3c").Open("4d").Open("9s").Moment(SHOWDOWN).Win((2, "trips", "Kd Ks", "Kd Kh Ks 9s 8h", [10_000]));

    private static PokerRoomData InAHand()
    {
        var room = SampleTable.Room(3, 50, m_Five);
        (room.dealer, room.potSize, room.setPlayerInTurnIndex, room.setPlayerInTurnTime) = (1, 1_500, 4, 15);
        room.tableCards = SampleHand.Read("Kh 8h 3c");
        foreach (var player in room.playerData)
            if (player.ServerSeatIndex != room.seatIndex) (player.HasCards, player.CurrentBetAmount) = (true, 200);
        return room;
    }

    private static PokerRoomData Away()
    {
        var room = SampleTable.Room(4, 2_500, m_Nine);
        foreach (var player in room.playerData) player.IsAway = player.ServerSeatIndex == room.seatIndex;
        return room;
    }

    /// <summary>The player in turn has the flame and the crown, and the local player has the flame.</summary>
    private static SampleHand Marked() => new SampleHand(4, 3, m_Nine).Moment(MARKED)
        .Mark(2, PokerPlayerStatusData.ON_FIRE).Mark(2, PokerPlayerStatusData.CHIP_LEADER).Mark(4, PokerPlayerStatusData.ON_FIRE).Blinds(2_500, 5_000).Turn(2);

    private static SampleHand NobodyCalls() => new SampleHand(3, 4, m_Five).Blinds(50, 100).Moment(DEAL).Deal("7d 2c")
        .Fold(3).Raise(4, 300).Fold(0).Fold(1).Moment(SHOWDOWN).Win((4, "", "", "", [250]));

    /// <summary>All others have folded, and the winner shows what they had.</summary>
    private static SampleHand ShowsBluff() => new SampleHand(3, 4, m_Five).Blinds(50, 100).Deal("7d 2c").Fold(3).Call(4).Fold(0).Call(1)
        .Open("Kh 8h 3c").Call(1).Raise(4, 300).Fold(1).Reveal(4, "Qs Jd")
        .Moment(SHOWDOWN).Win((4, "highcard", "Qs Jd", "Kh Qs Jd 8h 3c", [250]));

    private static long[] Stacks(int seats) => [.. Enumerable.Range(1, seats).Select(static seat => seat * 111_111L)];

    /// <summary>Everybody bets, and then shows their cards. This is the most that can ever lie on a table.</summary>
    private static SampleHand Crowded(int seats)
    {
        string[] hands = ["Ah 9h", "Ks 4c", "Tc Th", "Qs Kd", "Jh 8h", "2c 2d", "7d 6d", "As Ad", "5c 9c"];
        var hand = new SampleHand(0, 1, Stacks(seats)).Blinds(2_500, 5_000).Deal(hands[0]).Open("Kh Ts Jc").Open("Qd").Open("3c");
        for (var seat = 0; seat < seats; seat++) hand.Raise(seat, 12_345 * (seat + 1));
        hand.Moment(BETS).Turn(0).Moment(SHOWN);
        for (var seat = 1; seat < seats; seat++) hand.Reveal(seat, hands[seat]);
        return hand;
    }
}
