using Quillfern.Cards;
using Quillfern.Server.Poker;

namespace Quillfern.Server.Tests.Poker;

/// <summary>Plays the worked hand of the server contract.</summary>
public class WorkedHandTests
{
    private readonly PokerHand m_Hand = new(new(
        4, [5000, 650, null, 2400, 8000], 50, 100, new(null, Card.ParseAll("7c 8s Kd Ah 2d 8d Qd Qh Kh 8h 3c 4d 9s"))));

    [Fact]
    public void Every_event_of_the_example_hand_is_correct()
    {
        Told(m_Hand.Start(), """
            button 4
            stacks 5000 650 0 2400 8000
            0 SmallBlind 50 left 4950 cost 0
            1 BigBlind 100 left 550 cost 0
            dealt 0 1 3 4 0 1 3 4
            turn 3 call 100 raise 200-2400 chips 2400 bet 0 pot 150
            """);
        Told(m_Hand.Act(3, HandAction.Raise, 400), """
            3 Raise 400 left 2000 cost 100
            turn 4 call 400 raise 700-8000 chips 8000 bet 0 pot 550
            """);
        Told(m_Hand.Act(4, HandAction.Call, 0), """
            4 Call 400 left 7600 cost 400
            turn 0 call 350 raise 650-4950 chips 4950 bet 50 pot 950
            """);
        Told(m_Hand.Act(0, HandAction.Fold, 0), """
            0 Fold 0 left 4950 cost 350
            turn 1 call 300 raise 600-550 chips 550 bet 100 pot 950
            """);
        Told(m_Hand.Act(1, HandAction.Raise, 550), """
            1 Raise 550 left 0 cost 300
            turn 3 call 250 raise 550-250 chips 2000 bet 400 pot 1500
            """);
        Told(m_Hand.Act(3, HandAction.Call, 0), """
            3 Call 250 left 1750 cost 250
            turn 4 call 250 raise 550-250 chips 7600 bet 400 pot 1750
            """);
        Told(m_Hand.Act(4, HandAction.Call, 0), """
            4 Call 250 left 7350 cost 250
            round 1 Kh 8h 3c
            turn 3 call 0 raise 100-1750 chips 1750 bet 0 pot 2000
            """);
        Told(m_Hand.Act(3, HandAction.Raise, 1000), """
            3 Raise 1000 left 750 cost 0
            turn 4 call 1000 raise 2000-7350 chips 7350 bet 0 pot 3000
            """);
        Told(m_Hand.Act(4, HandAction.Raise, 3000), """
            4 Raise 3000 left 4350 cost 1000
            turn 3 call 2000 raise 4000-750 chips 750 bet 1000 pot 6000
            """);
        Told(m_Hand.Act(3, HandAction.Raise, 750), """
            3 Call 750 left 0 cost 2000
            shown 1 8s 8d
            shown 3 Kd Qd
            shown 4 Ah Qh
            """);
        Told(m_Hand.Continue(), "round 2 4d");
        Told(m_Hand.Continue(), "round 3 9s");
        Told(m_Hand.Continue(), """
            table Kh 8h 3c 4d 9s back 1250 to 4
            1 ThreeOfAKind betted 650 wins 2000 of 0 with 8d 8h 8s Kh 9s of 8s 8d
            3 Pair betted 2400 wins 3500 of 1 with Kd Kh Qd 9s 8h of Kd Qd
            4 HighCard betted 2400 wins  with Ah Kh Qh 9s 8h of Ah Qh
            0  betted 50 wins  with  of 
            """);
        Assert.True(m_Hand.IsOver);
        Assert.Equal([4950, 2000, 0, 3500, 5600], m_Hand.Stacks);
    }

    private static void Told(IReadOnlyList<HandEvent> events, string expected) =>
        Assert.Equal(expected, string.Join('\n', events.Select(HandText.Of)));
}
