using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>
/// Makes people who try many passwords wait. Tries are counted for each e-mail address and sender, so that they don't hold up an owner who
/// logs in from elsewhere. A sender can pretend to be another one, so after many more tries, all senders wait.
/// </summary>
public sealed class LoginTries(ServerClock clock)
{
    private const int FREE = 5;
    private const int FREE_FOR_ALL = 100;
    private const int FIRST_PAUSE = 5;
    private const int LONGEST_PAUSE = 15 * 60;
    private const int FORGOTTEN_AFTER = SecondsIn.DAY;

    private readonly Dictionary<(string Address, string Sender), (int Count, long Last)> m_Tries = [];

    /// <summary>Counts a try before its result is known, so that simultaneous tries are counted, too.</summary>
    /// <returns>0 if the try is allowed; otherwise the server second from which the next try is allowed.</returns>
    public long Begin(string address, string sender)
    {
        Clean();
        var own = m_Tries.GetValueOrDefault((address, sender));
        var all = m_Tries.Where(tries => tries.Key.Address == address)
            .Aggregate((Count: 0, Last: 0L), static (sum, tries) => (sum.Count + tries.Value.Count, Math.Max(sum.Last, tries.Value.Last)));
        var next = Math.Max(EndOfPause(own.Count - FREE, own.Last), EndOfPause(all.Count - FREE_FOR_ALL, all.Last));
        if (next > clock.Seconds) return next;
        m_Tries[(address, sender)] = (own.Count + 1, clock.Seconds);
        return 0;
    }

    /// <summary>Clears the count of a sender who has entered the right password.</summary>
    public void Clear(string address, string sender) => m_Tries.Remove((address, sender));

    /// <summary>Clears the counts of all senders for an address that has a new password.</summary>
    public void Clear(string address)
    {
        foreach (var key in m_Tries.Keys.Where(key => key.Address == address).ToArray()) m_Tries.Remove(key);
    }

    /// <param name="excess">How many tries there were after the free ones; negative if some are left.</param>
    private long EndOfPause(int excess, long last) =>
        excess < 0 ? 0 : clock.Due(last, Math.Min(LONGEST_PAUSE, (long)FIRST_PAUSE << Math.Min(excess, 16)));

    private void Clean()
    {
        foreach (var (key, (_, last)) in m_Tries.ToArray())
            if (Math.Abs(clock.Seconds - last) > FORGOTTEN_AFTER) m_Tries.Remove(key);
    }
}
