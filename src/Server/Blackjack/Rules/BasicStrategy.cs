using Quillfern.Cards;

namespace Quillfern.Server.Blackjack.Rules;

/// <summary>Chooses the move that loses the least on average against the dealer's open card.</summary>
public static class BasicStrategy
{
    // One letter for each open card of the dealer, from two to ten and then the ace. H: hit, S: stand, D: double or else hit, T: double or
    // else stand, P: split.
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

    // The keys are the points of one card of the pair.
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
    /// <param name="chips">The chips that the player can still bet.</param>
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
