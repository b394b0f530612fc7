using Quillfern.Cards;
using Quillfern.Server.Poker;

namespace Quillfern.Server.Tests.Poker;

public class HandRulesTests
{
    private const string DECK = "2c 2d 2h 2s 3c 3d 3h 3s 9c 9d Th Jh Qh";

    /// <summary>
    /// A move is the number of a seat and a letter, such as 1c: c call or check, rN raise, f fold, t time-out, i stay in, l leave, s show,
    /// h hide. Blinds are 50 and 100. What follows the last move must be exactly what is expected.
    /// </summary>
    [Theory]
    [InlineData("two players: the button posts the small blind and acts first", 1, "1000 1000", "",
        "button 1|stacks 1000 1000|1 SmallBlind 50 left 950 cost 0|0 BigBlind 100 left 900 cost 0|dealt 0 1 0 1"
        + "|turn 1 call 50 raise 150-950 chips 950 bet 50 pot 150")]
    [InlineData("the big blind may raise when everybody has called", 1, "1000 1000", "1c",
        "1 Call 50 left 900 cost 50|turn 0 call 0 raise 100-900 chips 900 bet 100 pot 200")]
    [InlineData("two players: the other one acts first after the flop", 1, "1000 1000", "1c 0c",
        "0 Call 0 left 900 cost 0|round 1 3c 3d 3h|turn 0 call 0 raise 100-900 chips 900 bet 0 pot 200")]
    [InlineData("the big blind is the price even when its poster had less", 0, "1000 1000 30", "",
        "button 0|stacks 1000 1000 30|1 SmallBlind 50 left 950 cost 0|2 BigBlind 30 left 0 cost 0|dealt 1 2 0 1 2 0"
        + "|turn 0 call 100 raise 200-1000 chips 1000 bet 0 pot 80")]
    [InlineData("who has more in than a short big blind has nothing to decide", 1, "30 1000", "",
        "button 1|stacks 30 1000|1 SmallBlind 50 left 950 cost 0|0 BigBlind 30 left 0 cost 0|dealt 0 1 0 1|shown 0 2c 2h|shown 1 2d 2s")]
    [InlineData("a raise smaller than the last one is refused", 0, "5000 5000 5000", "0r300 1r449", "")]
    [InlineData("a raise above the stack is refused", 0, "5000 5000 5000", "0r5001", "")]
    [InlineData("a short all-in gives no right to raise again: a raise is taken as a call", 0, "5000 160 5000 5000", "3c 0c 1r110 2c 3r1000",
        "3 Call 60 left 4840 cost 60|turn 0 call 60 raise 160-60 chips 4900 bet 100 pot 580")]
    [InlineData("two that add up to a full raise do", 0, "5000 160 220 5000", "3c 0c 1r110 2r120",
        "2 Raise 120 left 0 cost 60|turn 3 call 120 raise 220-4900 chips 4900 bet 100 pot 580")]
    [InlineData("nobody raises who would be alone with it", 1, "200 1000", "1c 0r100",
        "0 Raise 100 left 0 cost 0|turn 1 call 100 raise 200-100 chips 900 bet 100 pot 300")]
    [InlineData("a bet that nobody calls goes back", 0, "1000 1000 1000", "0r500 1f 2f 0h",
        "table  back 400 to 0|0  betted 100 wins 250 of 0 with  of |1  betted 50 wins  with  of |2  betted 100 wins  with  of ")]
    [InlineData("who is left over may show his cards", 0, "1000 1000 1000", "0f 1f 2s",
        "shown 2 2d 3c|table  back 50 to 2|2 HighCard betted 50 wins 100 of 0 with 3c 2d of 2d 3c"
        + "|1  betted 50 wins  with  of |0  betted 0 wins  with  of ")]
    [InlineData("a time-out checks when that is free", 1, "1000 1000", "1c 0t 0t",
        "0 Call 0 left 900 cost 0|turn 1 call 0 raise 100-900 chips 900 bet 0 pot 200")]
    [InlineData("a time-out folds when it isn't", 1, "1000 1000", "1t", "1 Fold 0 left 950 cost 50|asked 0")]
    [InlineData("who leaves out of turn folds, and the turn runs on", 0, "1000 1000 1000", "1l", "1 Fold 0 left 950 cost 50")]
    [InlineData("when all others leave, the turn ends", 1, "1000 1000", "0l", "0 Fold 0 left 900 cost 0|1 Call 0 left 950 cost 50|asked 1")]
    [InlineData("who leaves with open cards folds too", 0, "500 500 500", "0r500 1c 2c 0l", "0 Fold 0 left 0 cost 0")]
    public void A_hand_follows_the_rules(string rule, int button, string stacks, string moves, string expected)
    {
        var hand = Hand(button, 100, DECK, [.. stacks.Split(' ').Select(stack => (long?)long.Parse(stack))]);
        var told = Play(hand, moves);
        Assert.True(expected == told, $"{rule}:\n{told}");
    }

    [Fact]
    public void Odd_chips_go_to_the_first_winners_after_the_button()
    {
        var hand = Hand(4, 2, "2c 2d 2h 3c 3d 3h Tc Jd Qh Ks As", [100, 50, null, null, 50]);
        Play(hand, "4r50 0f 1c");
        while (!hand.IsOver) hand.Continue();
        Assert.Equal([99, 51, 0, 0, 50], hand.Stacks);
    }

    [Fact]
    public void Folded_chips_above_every_pot_fall_into_the_last()
    {
        var hand = Hand(0, 100, "2c Ks Ah 3c Kd Ad 4s 5s 9h Th Jc", [100, 5000, 400]);
        Play(hand, "0r100 1r950 1l 2c");
        while (!hand.IsOver) hand.Continue();
        Assert.Equal([300, 4000, 1200], hand.Stacks);
    }

    /// <summary>The player in seat 1 has the best hand, but wins from each other player only as many chips as seat 1 has put in.</summary>
    [Theory]
    [InlineData("0r400 1i 2r900", new long[] { 0, 1100, 1900 })]
    [InlineData("0c 1c 2c 1i 2r300 0c", new long[] { 600, 1200, 1200 })]
    [InlineData("0r400 1i 2f", new long[] { 1000, 1100, 900 })]
    public void A_player_who_stays_in_without_calling_can_win_only_as_much_as_they_have_bet(string moves, long[] stacks)
    {
        var hand = Hand(0, 100, "As Kc 2d Ah Kd 7h 9h Th Jc 3s 4s", [1000, 1000, 1000]);
        Play(hand, moves);
        while (!hand.IsOver)
        {
            if (hand.Turn is { } turn) hand.Act(turn.Seat, HandAction.Call, 0);
            hand.Continue();
        }
        Assert.Equal(stacks, hand.Stacks);
    }

    /// <summary>The player in seat 0 has aces, but hasn't put in any chips when the player in seat 1 closes the game.</summary>
    [Fact]
    public void A_player_who_stays_in_without_a_bet_wins_no_pot()
    {
        var hand = Hand(0, 100, "2d Kc As 7h Kd Ah 9h Th Jc 3s 4s", [1000, 1000, 1000]);
        Play(hand, "0i 1f");
        IReadOnlyList<HandEvent> told = [];
        while (!hand.IsOver) told = hand.Continue();
        Assert.Equal([(2, new PotShare(100, 0))], Assert.IsType<Divided>(told[^1]).Results.SelectMany(static result => result.Wins.Select(won => (result.Seat, won))));
    }

    private static PokerHand Hand(int button, long bigBlind, string deck, long?[] stacks) =>
        new(new(button, stacks, bigBlind / 2, bigBlind, new(null, Card.ParseAll(deck))));

    private static string Play(PokerHand hand, string moves)
    {
        var told = hand.Start();
        foreach (var move in moves.Split(' ', StringSplitOptions.RemoveEmptyEntries)) told = Do(hand, move[0] - '0', move[1], move[2..]);
        return string.Join('|', told.Select(HandText.Of)).Replace('\n', '|');
    }

    private static IReadOnlyList<HandEvent> Do(PokerHand hand, int seat, char move, string amount) => move switch
    {
        'c' => hand.Act(seat, HandAction.Call, 0),
        'r' => hand.Act(seat, HandAction.Raise, long.Parse(amount)),
        'f' => hand.Act(seat, HandAction.Fold, 0),
        't' => hand.TimeOut(seat),
        'i' => hand.StayIn(seat),
        'l' => hand.Leave(seat),
        's' or 'h' => hand.Show(seat, move == 's'),
        _ => throw new ArgumentException($"Unknown move {move}."),
    };
}
