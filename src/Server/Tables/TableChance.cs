using Quillfern.Cards;

namespace Quillfern.Server.Tables;

/// <summary>
/// Makes the random choices of a table: those of the bots, the prize on a wheel, and the shuffle. The shuffle is cryptographically random
/// unless a test has set a seed.
/// </summary>
public sealed class TableChance(Pace pace)
{
    private int? m_Seed;

    public Random Random
    {
        get
        {
            if (m_Seed == pace.Seed) return field;
            m_Seed = pace.Seed;
            return field = m_Seed is { } seed ? new(seed) : new();
        }
    } = new();

    /// <summary>Returns the next prize that a test wants, or null if chance decides.</summary>
    public long? TakeWanted() => pace.WantedPrizes.TryDequeue(out var wanted) ? wanted : null;

    public Shoe FillShoe(IReadOnlyList<Card>? top) => new(pace.Seed is null ? null : Random, top);

    public Deck Shuffle(IReadOnlyList<Card>? top, int lowest = 0) => new(pace.Seed is null ? null : Random, top, lowest);
}
