using Quillfern.Server.Core;

namespace Quillfern.Server.Tables;

/// <summary>The seats of a table, and the reservations for free seats.</summary>
public sealed class TableSeats(int count, Pace pace, ServerClock clock)
{
    private static readonly TimeSpan m_HoldTime = TimeSpan.FromSeconds(30);

    private readonly Seat?[] m_Seats = new Seat?[count];
    private readonly Dictionary<int, Hold> m_Holds = [];

    /// <summary>
    /// Raised with the number of a player or villager who has sat down or got up. When the last free seat is taken or reserved, and when a
    /// seat is free again, the event is raised for everybody at the table. The end of a reservation's time isn't reported.
    /// </summary>
    public event Action<int>? Changed;

    public IReadOnlyList<Seat?> All => m_Seats;

    public IEnumerable<Seat> Taken => m_Seats.OfType<Seat>();

    public IEnumerable<Seat> Humans => Taken.Where(seat => !seat.IsBot);

    /// <summary>The numbers of the players who sit here or have a reservation.</summary>
    public IEnumerable<int> PlayerIds => [.. Humans.Select(seat => seat.PlayerId), .. Holds.Select(hold => hold.PlayerId)];

    /// <summary>The buy-ins of the players who sit here or have a reservation.</summary>
    public IEnumerable<long> BuyIns => [.. Humans.Select(seat => seat.BuyIn), .. Holds.Select(hold => hold.BuyIn)];

    public int PlayerCount => PlayerIds.Count();

    public bool HasPlayers => PlayerCount > 0;

    public bool HasRoom => FreeCount > 0;

    /// <summary>The number of seats that are neither taken nor reserved.</summary>
    public int FreeCount => Enumerable.Range(0, m_Seats.Length).Count(IsFree);

    /// <summary>The time until the next reservation ends; half a minute if there is none.</summary>
    public TimeSpan NextExpiry =>
        Holds.Select(hold => hold.Until - clock.Uptime).DefaultIfEmpty(m_HoldTime).Min() + TimeSpan.FromMilliseconds(10);

    private IEnumerable<Hold> Holds => m_Holds.Values.Where(hold => hold.Until > clock.Uptime);

    public Seat? Of(int playerId) => Array.Find(m_Seats, seat => seat?.PlayerId == playerId);

    /// <summary>Whether the player sits here or has a reservation.</summary>
    public bool Knows(int playerId) => Of(playerId) is not null || HoldOf(playerId) is not null;

    public Hold? HoldOf(int playerId) => Holds.FirstOrDefault(hold => hold.PlayerId == playerId);

    /// <inheritdoc cref="Hold.IsPaidFor"/>
    public bool IsPaidFor(int playerId) => Of(playerId)?.IsPaidFor ?? HoldOf(playerId)?.IsPaidFor ?? false;

    /// <summary>Reserves a free seat for a player. Returns false if no seat is free.</summary>
    public bool Hold(int playerId, long buyIn, bool isPaidFor)
    {
        if ((HoldOf(playerId)?.Number ?? FreeNumber(pace.WantedSeats.GetValueOrDefault(playerId))) is not { } number) return false;
        Change(() => m_Holds[playerId] = new(playerId, number, buyIn, clock.Uptime + m_HoldTime, isPaidFor));
        return true;
    }

    /// <summary>Restarts the time for which a player's reservation lasts.</summary>
    public void ExtendHold(int playerId)
    {
        if (HoldOf(playerId) is { } hold) m_Holds[playerId] = hold with { Until = clock.Uptime + m_HoldTime };
    }

    public void ForgetHold(int playerId) => Change(() => m_Holds.Remove(playerId));

    public void ForgetHolds() => Change(m_Holds.Clear);

    public Seat Occupy(Seat seat)
    {
        Change(() =>
        {
            m_Holds.Remove(seat.PlayerId);
            m_Seats[seat.Number] = seat;
        }, seat.PlayerId);
        return seat;
    }

    public void Free(Seat seat) => Change(() => m_Seats[seat.Number] = null, seat.PlayerId);

    public int? FreeNumber(int from = 0) => Enumerable.Range(from, m_Seats.Length).Select(number => number % m_Seats.Length)
        .Where(IsFree).Select(number => (int?)number).FirstOrDefault();

    /// <summary>Returns the first taken seat after seat <paramref name="number"/> that <paramref name="fits"/> accepts.</summary>
    public Seat After(int number, Func<Seat, bool> fits) =>
        Enumerable.Range(1, m_Seats.Length).Select(step => m_Seats[(number + step) % m_Seats.Length]).OfType<Seat>().First(fits);

    private bool IsFree(int number) => m_Seats[number] is null && Holds.All(hold => hold.Number != number);

    /// <summary>Changes seats or reservations, and reports it.</summary>
    /// <param name="movers">The people who sit down or get up.</param>
    private void Change(Action change, params int[] movers)
    {
        var hadRoom = HasRoom;
        change();
        foreach (var id in movers.Union(HasRoom == hadRoom ? [] : Taken.Select(static seat => seat.PlayerId)).ToArray()) Changed?.Invoke(id);
    }
}
