using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Villagers;

namespace Quillfern.Shared.Evenings;

/// <summary>A table where a guest spends an evening.</summary>
/// <param name="Villagers">The number of villagers at the table.</param>
/// <param name="Depth">
/// Everybody's stack before each hand, in big blinds. If <see cref="Stay"/> is set, the guest has this stack only before the first hand at
/// a table.
/// </param>
public sealed record Place(int Villagers, long BigBlind, int Depth)
{
    public HandRules Rules { get; init; } = new();

    /// <summary>
    /// The number of hands after which the guest moves to another table with a new stack. They move earlier if they run out of chips. Null
    /// for a new stack in every hand.
    /// </summary>
    public int? Stay { get; init; }

    /// <summary>The villagers at the table; null for a random choice.</summary>
    public IReadOnlyList<Villager>? Hosts { get; init; }
}

/// <summary>An evening of a guest who is new in the village, and the habits that everybody has shown.</summary>
public sealed class Evening(int seed, Func<BotView, (HandAction Action, long Value)> guest, Place place)
{
    private readonly Random m_Random = new(seed);
    private readonly Gossip m_Gossip = new();

    /// <summary>The habits of the villagers by temperament, in the order of all temperaments, followed by the guest's habits.</summary>
    public Habits[] Habits { get; } = NewHabits();

    public static Habits[] Sum(IEnumerable<Evening> evenings)
    {
        var all = NewHabits();
        foreach (var evening in evenings)
            for (var i = 0; i < all.Length; i++) all[i].Add(evening.Habits[i]);
        return all;
    }

    public Evening Play(int hands)
    {
        for (var played = 0; played < hands; played += place.Stay ?? hands) PlayAt(SitDown(), Math.Min(hands, place.Stay ?? hands));
        return this;
    }

    private Company SitDown()
    {
        var company = new Company(place.Hosts ?? Company.Invite(place.Villagers, m_Random), guest, m_Gossip, m_Random);
        var habits = company.Villagers.Select(villager => Habits[Temperament.All.ToList().IndexOf(villager.Temperament)]).Append(Habits[^1]).ToArray();
        company.Decided += (view, action, value) => habits[view.Turn.Seat].Decided(view, action, value);
        company.Told += (hand, told) =>
        {
            if (told is RoundDealt { Round: 1 })
                foreach (var player in hand.Players.Where(static player => !player.HasFolded)) habits[player.Seat].Flops++;
            if (told is Revealed shown) habits[shown.Seat].Showdowns++;
            if (told is Divided)
                foreach (var player in hand.Players) habits[player.Seat].Finished((player.Chips - (double)m_Before[player.Seat]!) / place.BigBlind);
        };
        return company;
    }

    private long?[] m_Before = [];

    private void PlayAt(Company company, int hands)
    {
        var start = m_Random.Next(company.Count);
        m_Before = Stacks(company);
        for (var i = 0; i < hands; i++)
        {
            var hand = company.Play(new((start + i) % company.Count, m_Before, place.BigBlind / 2, place.BigBlind,
                new(m_Random, lowest: place.Rules.LowestCard))
            { Rules = place.Rules }, []);
            if (place.Stay is null) continue;
            if (hand.Stacks[^1] == 0) return;
            m_Before = Stacks(company);
            m_Before[^1] = hand.Stacks[^1];
        }
    }

    private long?[] Stacks(Company company) => [.. Enumerable.Repeat((long?)(place.Depth * place.BigBlind), company.Count)];

    private static Habits[] NewHabits() => [.. Enumerable.Range(0, Temperament.All.Count + 1).Select(static _ => new Habits())];
}
