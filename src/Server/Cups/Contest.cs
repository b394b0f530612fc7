namespace Quillfern.Server.Cups;

/// <summary>Where somebody has ended, 0 for the winner, and what it is worth.</summary>
public sealed record Placing(int Seat, int Place, long Prize);

/// <summary>Who is still in a tournament, and on which place the others have ended. Knows neither cards nor clocks nor banks.</summary>
/// <param name="prizes">From the first place on.</param>
/// <param name="seats">Of those who are still in.</param>
public sealed class Contest(IReadOnlyList<long> prizes, IEnumerable<int> seats, int seatCount)
{
    private readonly List<int> m_In = [.. seats];

    public IReadOnlyList<long> Prizes => prizes;

    /// <summary>The seats of those who are still in.</summary>
    public IReadOnlyList<int> In => m_In;

    /// <summary>
    /// Places all who have lost their last chips in a hand. Of two at once, who had more before it is placed better; with as many, who sits
    /// nearer to the button's left.
    /// </summary>
    /// <param name="before">Stacks by seat.</param>
    public IReadOnlyList<Placing> EndHand(int button, IReadOnlyList<long?> before, Func<int, long> after) =>
    [
        .. m_In.Where(seat => after(seat) == 0)
            .OrderBy(seat => before[seat]).ThenByDescending(seat => (seat - button - 1 + seatCount) % seatCount)
            .ToArray().Select(Leave),
    ];

    /// <summary>The player gets the lowest place that is still free.</summary>
    public Placing Leave(int seat)
    {
        var placing = PlaceNow(seat);
        m_In.Remove(seat);
        return placing;
    }

    /// <summary>Where the player would end who gets up now.</summary>
    public Placing PlaceNow(int seat) => m_In.Contains(seat)
        ? new(seat, m_In.Count - 1, prizes.ElementAtOrDefault(m_In.Count - 1))
        : throw new InvalidOperationException($"Nobody plays at seat {seat}.");
}
