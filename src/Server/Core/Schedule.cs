using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Core;

/// <summary>The events that all players share. Features plan them, and tests can replace planned occasions by staged ones.</summary>
/// <param name="isEmpty">Whether nothing takes place unless it's staged, so that tests run the same on every day.</param>
public sealed class Schedule(ServerClock clock, bool isEmpty)
{
    /// <summary>How many seconds in advance clients are told of an event.</summary>
    private const long AHEAD = SecondsIn.WEEK;

    /// <summary>
    /// Staged occasions have numbers from 100,000 on, which no planned day, week or month has. Planned years have higher numbers still. The
    /// number decides, for example, the game and colour of an event. Up to 100 numbers are tried to find the event that a test asks for.
    /// </summary>
    private const int FIRST_STAGED = 100_000, TURNS = 100;

    private readonly Dictionary<string, (Rhythm Rhythm, Func<long, JsonElement, bool> Suits)> m_Plans = [];

    /// <summary>For each event, the staged occasions that replace the planned ones.</summary>
    private readonly Dictionary<string, IReadOnlyList<Occasion>> m_Staged = [];

    private long m_LastStaged = FIRST_STAGED - 1;

    /// <param name="suits">
    /// Returns whether the occasion with this number is like the one that a test asks for. Null if all occasions are alike.
    /// </param>
    public void Plan(string what, Rhythm rhythm, Func<long, JsonElement, bool>? suits = null)
    {
        if (isEmpty && !m_Plans.ContainsKey(what)) m_Staged[what] = [];
        m_Plans[what] = (rhythm, suits ?? (static (_, _) => true));
    }

    /// <summary>
    /// Returns the occasions of an event that are taking place or begin within seven days. Empty if nobody has planned the event.
    /// </summary>
    /// <param name="kept">Seconds for which an occasion is still returned after its end.</param>
    public IReadOnlyList<Occasion> Of(string what, long kept = 0)
    {
        var now = clock.Seconds;
        return
        [
            .. (m_Staged.GetValueOrDefault(what) ?? m_Plans.GetValueOrDefault(what).Rhythm?.Invoke(now) ?? [])
                .Where(one => one.End + kept > now && one.Start < now + AHEAD),
        ];
    }

    /// <summary>Returns the occasion that is taking place, null for none.</summary>
    /// <param name="kept">Seconds for which an occasion is still returned after its end.</param>
    public Occasion? Now(string what, long kept = 0) => Of(what, kept).FirstOrDefault(one => clock.HasCome(one.Start));

    /// <summary>Returns the occasion that takes place at a server second, whether past or future. Null for none.</summary>
    public Occasion? At(string what, long second) => (m_Staged.GetValueOrDefault(what) ?? m_Plans.GetValueOrDefault(what).Rhythm?.Invoke(second) ?? [])
        .FirstOrDefault(one => one.Start <= second && second < one.End);

    /// <summary>
    /// Whether a planned occasion is still to come, although players have already seen it because the server's clock ran ahead.
    /// </summary>
    public bool IsAhead(string what, long number) =>
        number < FIRST_STAGED
            && m_Plans.GetValueOrDefault(what).Rhythm?.Invoke(clock.Seconds).LastOrDefault(one => clock.HasCome(one.Start)) is { } last && number > last.Number;

    /// <summary>
    /// Stages an occasion for a test. It replaces all other occasions of the event. With "beside" in the wish, earlier staged occasions
    /// remain.
    /// </summary>
    /// <param name="wish">What the occasion should be like.</param>
    public Occasion Stage(string what, long startsIn, long seconds, JsonElement wish = default)
    {
        if (!m_Plans.TryGetValue(what, out var plan)) throw new FormatException($"There is never a \"{what}\".");
        for (var number = m_LastStaged + 1; number <= m_LastStaged + TURNS; number++)
        {
            if (!plan.Suits(number, wish)) continue;
            var staged = new Occasion(m_LastStaged = number, clock.Seconds + startsIn, clock.Seconds + startsIn + seconds);
            m_Staged[what] = wish.Bool("beside") ? [.. m_Staged.GetValueOrDefault(what, []), staged] : [staged];
            return staged;
        }
        throw new FormatException($"There is no such \"{what}\".");
    }

    /// <summary>Removes the staged occasions of a test, so that the planned ones take place.</summary>
    /// <param name="what">The event, or an empty text for all events.</param>
    public void FollowPlan(string what)
    {
        if (what.Length == 0) m_Staged.Clear();
        else m_Staged.Remove(what);
    }
}
