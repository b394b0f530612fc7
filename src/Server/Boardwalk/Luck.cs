using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Server.Boardwalk;

/// <summary>Throws dice and draws cards. What a test has put into it comes first.</summary>
public sealed class Luck(Random random)
{
    public Queue<int[]> Rolls { get; init; } = [];

    /// <summary>Of chance and treasure tiles.</summary>
    public Queue<BoardwalkThrowDiceActionData> Cards { get; init; } = [];

    /// <summary>Of deluxe throws, by tile.</summary>
    public Dictionary<int, int> Factors { get; init; } = [];

    public int[] Throw(Func<int[], bool> isAllowed)
    {
        if (Rolls.TryDequeue(out var chosen)) return chosen;
        int[] dice;
        do dice = [random.Next(1, 7), random.Next(1, 7)];
        while (!isAllowed(dice));
        return dice;
    }

    /// <summary>True in so many of a hundred cases.</summary>
    public bool Hits(int percent) => random.Next(100) < percent;

    public T Draw<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];

    /// <summary>What weighs more is drawn more often.</summary>
    public T Draw<T>(IReadOnlyList<T> from, Func<T, int> weight)
    {
        var left = random.Next(from.Sum(weight));
        return from.First(one => (left -= weight(one)) < 0);
    }
}
