namespace Quillfern.Game.Poker.Hud;

/// <summary>The amounts that a raise bar offers: close together near the smallest raise, further apart towards the whole stack.</summary>
public sealed class BetCalculator
{
    /// <summary>The most steps of one size. Only a stack of hundreds of millions of big blinds would need more.</summary>
    private const int LONGEST_RUN = 100;

    private static readonly long[] m_StepsMultipliers =
    [
        1, 2, 5, 10, 20, 50, 100, 200, 500, 1_000, 2_000, 5_000, 10_000, 20_000, 50_000, 100_000, 200_000, 500_000, 1_000_000, 2_000_000,
        5_000_000, 10_000_000, 20_000_000, 50_000_000,
    ];

    private readonly List<long> m_SliderValues = [];
    private readonly long m_End;

    /// <param name="unit">The chips of the smallest step: the big blind.</param>
    /// <param name="start">The smallest raise.</param>
    /// <param name="end">The largest raise.</param>
    public BetCalculator(long unit, long start, long end)
    {
        m_End = end;
        m_SliderValues.Add(start);
        var steps = Array.ConvertAll(m_StepsMultipliers, multiplier => Math.Max(1, unit) * multiplier);
        var used = steps.AsSpan(0, 1 + Array.IndexOf(steps, GetMaxStep(steps, end - start)));
        var factor = GetStepFactor(used, end - start);
        for (var i = 0; i < used.Length; i++)
            for (var left = (int)MathF.Round((float)factor / (i + 1)); left > 0; left--)
            {
                var next = m_SliderValues[^1] + used[i];
                m_SliderValues.Add(Math.Min(next, end));
                if (next >= end) return;
            }
    }

    public IReadOnlyList<long> SliderValues => m_SliderValues;

    /// <summary>Returns the amount at a position of the slider from 0 to 1. Position 1 is always the largest raise.</summary>
    public long GetRaiseBarStep(float part) =>
        part >= 1 ? m_End : m_SliderValues[(int)Math.Round((double)((m_SliderValues.Count - 1) * Math.Max(0, part)))];

    /// <summary>
    /// Returns the slider's position for an amount, from 0 to 1. An amount between two steps gets the position halfway between them.
    /// </summary>
    public float GetPercentage(long amount)
    {
        if (amount >= m_End) return 1;
        var index = m_SliderValues.FindIndex(value => value >= amount);
        if (index < 0) index = m_SliderValues.Count - 1;
        var place = m_SliderValues[index] == amount ? index : index - 0.5f;
        return Math.Clamp(place / Math.Max(1, m_SliderValues.Count - 1), 0, 1);
    }

    /// <summary>Returns the next higher amount that the bar offers.</summary>
    public long Above(long amount) => m_SliderValues.Find(value => value > amount) is > 0 and var next ? next : m_End;

    /// <summary>Returns the next lower amount that the bar offers.</summary>
    public long Below(long amount) => m_SliderValues.FindLast(value => value < amount) is > 0 and var next ? next : m_SliderValues[0];

    /// <summary>
    /// Returns the largest step to use for a range of amounts. Its share of the range grows with the range: about a tenth for 100 units,
    /// and a third for a million units.
    /// </summary>
    private static long GetMaxStep(long[] steps, long span)
    {
        var aim = span * MathF.Pow(100f * span / steps[0], 0.125f) / 30;
        var above = Array.FindIndex(steps, 1, step => aim < step);
        if (above < 0) return steps[^1];
        return steps[above] - aim < aim - steps[above - 1] ? steps[above] : steps[above - 1];
    }

    /// <summary>
    /// Returns how many steps of the smallest size to use. There are half as many steps of the second size, a third as many of the third
    /// size, and so on. All steps together are about as long as the range.
    /// </summary>
    private static int GetStepFactor(ReadOnlySpan<long> steps, long span)
    {
        var sum = 0f;
        for (var i = 0; i < steps.Length; i++) sum += (float)steps[i] / (i + 1);
        return (int)Math.Min(span / sum, LONGEST_RUN);
    }
}
