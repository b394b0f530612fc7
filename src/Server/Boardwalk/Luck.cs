using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Server.Boardwalk;

/// <summary>Rolls dice and draws cards. Results that a test has chosen come first.</summary>
public sealed class Luck(Random random)
{
    public Queue<int[]> Rolls { get; init; } = [];

    /// <summary>The cards that a test has chosen for the next chance and treasure tiles.</summary>
    public Queue<BoardwalkThrowDiceActionData> Cards { get; init; } = [];

    /// <summary>The multipliers that a test has chosen for deluxe rolls, by the index of the tile.</summary>
    public Dictionary<int, int> Factors { get; init; } = [];

    public int[] Throw(Func<int[], bool> isAllowed)
    {
        if (Rolls.TryDequeue(out var chosen)) return chosen;
        int[] dice;
        do dice = [random.Next(1, 7), random.Next(1, 7)];
        while (!isAllowed(dice));
        return dice;
    }

    /// <summary>Returns true in the given percentage of cases.</summary>
    public bool Hits(int percent) => random.Next(100) < percent;

    public T Draw<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];

    /// <summary>Draws an element at random. The higher its weight, the more often it is drawn.</summary>
    public T Draw<T>(IReadOnlyList<T> from, Func<T, int> weight)
    {
        var left = random.Next(from.Sum(weight));
        return from.First(one => (left -= weight(one)) < 0);
    }
}
