using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Core;

/// <summary>What goes on for all players at once. Features add what they have planned; tests stage what they want in place of it.</summary>
/// <param name="isEmpty">Nothing goes on by itself: tests are the same on every day.</param>
public sealed class Schedule(ServerClock clock, bool isEmpty)
{
    /// <summary>So early clients hear of what comes.</summary>
    private const long AHEAD = SecondsIn.WEEK;

    /// <summary>No plan has such numbers, and among so many each game and colour has had its turn.</summary>
    private const int FIRST_STAGED = 100_000, TURNS = 100;

    private readonly Dictionary<string, (Rhythm Rhythm, Func<long, JsonElement, bool> Suits)> m_Plans = [];

    /// <summary>What there is instead of the plan.</summary>
    private readonly Dictionary<string, IReadOnlyList<Occasion>> m_Staged = [];

    private long m_LastStaged = FIRST_STAGED - 1;

    /// <param name="suits">Whether the occasion of a number is what a test asks for, where they differ.</param>
    public void Plan(string what, Rhythm rhythm, Func<long, JsonElement, bool>? suits = null)
    {
        if (isEmpty && !m_Plans.ContainsKey(what)) m_Staged[what] = [];
        m_Plans[what] = (rhythm, suits ?? (static (_, _) => true));
    }

    /// <summary>What goes on and what begins within seven days. Nothing of what nobody has planned.</summary>
    /// <param name="kept">What is over stays there for so many seconds.</param>
    public IReadOnlyList<Occasion> Of(string what, long kept = 0)
    {
        var now = clock.Seconds;
        return
        [
            .. (m_Staged.GetValueOrDefault(what) ?? m_Plans.GetValueOrDefault(what).Rhythm?.Invoke(now) ?? [])
                .Where(one => one.End + kept > now && one.Start < now + AHEAD),
        ];
    }

    /// <summary>The occasion that goes on. Null when there is none.</summary>
    /// <param name="kept">What is over goes on for so many seconds.</param>
    public Occasion? Now(string what, long kept = 0) => Of(what, kept).FirstOrDefault(one => clock.HasCome(one.Start));

    /// <summary>Whether a planned occasion has yet to come, though a clock that ran ahead has shown it already.</summary>
    public bool IsAhead(string what, long number) =>
        number < FIRST_STAGED
            && m_Plans.GetValueOrDefault(what).Rhythm?.Invoke(clock.Seconds).LastOrDefault(one => clock.HasCome(one.Start)) is { } last && number > last.Number;

    /// <summary>For tests: the only one of its kind from now on, or one beside those that they have staged already.</summary>
    /// <param name="wish">What it should be like.</param>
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

    /// <summary>For tests: from now on everything of a kind comes as it is planned.</summary>
    /// <param name="what">Everything when that is empty.</param>
    public void FollowPlan(string what)
    {
        if (what.Length == 0) m_Staged.Clear();
        else m_Staged.Remove(what);
    }
}
