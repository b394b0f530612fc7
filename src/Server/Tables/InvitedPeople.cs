using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>
/// The people who have been invited to a table a moment ago and haven't sat down since. Villagers aren't included. At a cup that waits for
/// players, villagers leave a seat free for each of them.
/// </summary>
public sealed class InvitedPeople
{
    /// <summary>
    /// A friend's invitation is valid for 30 seconds. A player who accepts it at the end still has to read what the seat costs. An
    /// invitation to a whole club is valid for a minute, but no seats are kept that long.
    /// </summary>
    private static readonly TimeSpan m_Patience = TimeSpan.FromSeconds(45);

    private readonly Dictionary<int, TimeSpan> m_Until = [];
    private readonly TableSeats m_Seats;
    private readonly ServerClock m_Clock;

    public InvitedPeople(TableSeats seats, ServerClock clock)
    {
        (m_Seats, m_Clock) = (seats, clock);
        seats.Changed += player => m_Until.Remove(player);
    }

    /// <summary>How many of them have no reservation yet.</summary>
    public int Count => m_Until.Count(invited => invited.Value > m_Clock.Steady && !m_Seats.Knows(invited.Key));

    public void Add(int player) => m_Until[player] = m_Clock.Steady + m_Patience;
}
