using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>
/// The people who have been invited to a table a moment ago and haven't sat down since. Villagers aren't included. At a cup that waits for
/// players, villagers leave a seat free for each of them.
/// </summary>
public sealed class InvitedPeople
{
    /// <summary>A player who accepts an invitation at the end of its time still has to read what the seat costs.</summary>
    private static readonly TimeSpan m_TimeToRead = TimeSpan.FromSeconds(15);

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

    /// <param name="seconds">How long the invitation is valid. An earlier one may be valid for longer.</param>
    public void Add(int player, long seconds)
    {
        var until = m_Clock.Steady + TimeSpan.FromSeconds(seconds) + m_TimeToRead;
        if (until > m_Until.GetValueOrDefault(player)) m_Until[player] = until;
    }
}
