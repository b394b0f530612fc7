namespace Quillfern.Server.Cups;

/// <summary>A player's final place, 0 for the winner, and its prize.</summary>
public sealed record Placing(int Seat, int Place, long Prize);

/// <summary>
/// Keeps track of who is still in a tournament, and gives places to those who are out. Has nothing to do with cards, clocks or banks.
/// </summary>
/// <param name="prizes">The prizes, from first place on.</param>
/// <param name="seats">The seats of the players who are still in.</param>
public sealed class Contest(IReadOnlyList<long> prizes, IEnumerable<int> seats, int seatCount)
{
    private readonly List<int> m_In = [.. seats];

    public IReadOnlyList<long> Prizes => prizes;

    /// <summary>The seats of the players who are still in.</summary>
    public IReadOnlyList<int> In => m_In;

    /// <summary>
    /// Gives places to all players who lost their last chips in a hand. If there are several, a larger stack before the hand wins the
    /// better place. With equal stacks, the better place goes to the player who comes first after the button.
    /// </summary>
    /// <param name="before">The stacks before the hand, by seat.</param>
    public IReadOnlyList<Placing> EndHand(int button, IReadOnlyList<long?> before, Func<int, long> after) =>
    [
        .. m_In.Where(seat => after(seat) == 0)
            .OrderBy(seat => before[seat]).ThenByDescending(seat => (seat - button - 1 + seatCount) % seatCount)
            .ToArray().Select(Leave),
    ];

    /// <summary>Takes a player out of the tournament, with the lowest place that is still free.</summary>
    public Placing Leave(int seat)
    {
        var placing = PlaceNow(seat);
        m_In.Remove(seat);
        return placing;
    }

    /// <summary>Returns the place that a player would get if they left now.</summary>
    public Placing PlaceNow(int seat) => m_In.Contains(seat)
        ? new(seat, m_In.Count - 1, prizes.ElementAtOrDefault(m_In.Count - 1))
        : throw new InvalidOperationException($"Nobody plays at seat {seat}.");
}
