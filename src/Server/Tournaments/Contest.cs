namespace Quillfern.Server.Tournaments;

/// <summary>Where somebody has ended, 0 for the winner, and what it is worth.</summary>
public sealed record Placing(int Seat, int Place, long Prize);

/// <summary>Who is still in a tournament, and on which place the others have ended. Knows neither cards nor clocks nor banks.</summary>
/// <param name="prizes">From the first place on.</param>
/// <param name="seats">Of those who are still in.</param>
public sealed class Contest(IReadOnlyList<long> prizes, IEnumerable<int> seats, int seatCount)
{
    /// <summary>Big blinds; with fewer a stack is short.</summary>
    private const int SHORT = 10;

    private readonly List<int> m_In = [.. seats];

    public IReadOnlyList<long> Prizes => prizes;

    /// <summary>How much better than usual somebody's cards must be before he plays them, as a factor.</summary>
    public static double CautionWith(long chips, long bigBlind, bool isBubble) => chips < SHORT * bigBlind ? 0.65 : isBubble ? 1.3 : 1;

    /// <summary>The seats of those who are still in.</summary>
    public IReadOnlyList<int> In => m_In;

    /// <summary>One more place, and somebody is paid.</summary>
    public bool IsBubble => m_In.Count == prizes.Count + 1;

    /// <summary>
    /// Places all who have lost their last chips in a hand. Of two at once, who had more before it is placed better; with as many, who sits
    /// nearer to the button's left.
    /// </summary>
    /// <param name="before">Stacks by seat.</param>
    public IReadOnlyList<Placing> EndHand(int button, IReadOnlyList<long?> before, Func<int, long> after) =>
        [.. m_In.Where(seat => after(seat) == 0).OrderBy(seat => before[seat]).ThenByDescending(seat => (seat - button - 1 + seatCount) % seatCount).ToArray().Select(Leave)];

    /// <summary>He gets the lowest place that is still free.</summary>
    public Placing Leave(int seat)
    {
        if (!m_In.Remove(seat)) throw new InvalidOperationException($"Nobody plays at seat {seat}.");
        return new(seat, m_In.Count, prizes.ElementAtOrDefault(m_In.Count));
    }
}
