using Quillfern.Cards;

namespace Quillfern.Server.Blackjack.Rules;

/// <summary>The move that costs the least against the dealer's open card.</summary>
public static class BasicStrategy
{
    // One letter for each open card from two to ten, then the ace: hit, stand, double or else hit, double or else stand (T), split.
    private static readonly Dictionary<int, string> m_Hard = new()
    {
        [9] = "HDDDDHHHHH",
        [10] = "DDDDDDDDHH",
        [11] = "DDDDDDDDDH",
        [12] = "HHSSSHHHHH",
        [13] = "SSSSSHHHHH",
        [14] = "SSSSSHHHHH",
        [15] = "SSSSSHHHHH",
        [16] = "SSSSSHHHHH",
    };

    private static readonly Dictionary<int, string> m_Soft = new()
    {
        [13] = "HHHDDHHHHH",
        [14] = "HHHDDHHHHH",
        [15] = "HHDDDHHHHH",
        [16] = "HHDDDHHHHH",
        [17] = "HDDDDHHHHH",
        [18] = "STTTTSSHHH",
    };

    // By the points of one of the two cards.
    private static readonly Dictionary<int, string> m_Pairs = new()
    {
        [1] = "PPPPPPPPPP",
        [2] = "PPPPPP    ",
        [3] = "PPPPPP    ",
        [4] = "   PP     ",
        [6] = "PPPPP     ",
        [7] = "PPPPPP    ",
        [8] = "PPPPPPPPPP",
        [9] = "PPPPP PP  ",
    };

    /// <param name="open">The dealer's open card.</param>
    /// <param name="chips">What the player can still lay down.</param>
    public static BlackjackMove Choose(BlackjackHand hand, Card open, long chips)
    {
        var column = (BlackjackHand.PointsOf(open) + 8) % 10;
        var canPay = chips >= hand.Stake;
        if (canPay && hand.CanSplit && m_Pairs.GetValueOrDefault(BlackjackHand.PointsOf(hand.Cards[0]))?[column] == 'P') return BlackjackMove.Split;
        var row = hand.IsSoft ? m_Soft.GetValueOrDefault(hand.Points) : m_Hard.GetValueOrDefault(hand.Points);
        return (row?[column] ?? (hand.Points > 16 ? 'S' : 'H')) switch
        {
            'D' or 'T' when canPay && hand.CanDouble => BlackjackMove.Double,
            'S' or 'T' => BlackjackMove.Stand,
            _ => BlackjackMove.Hit,
        };
    }
}
