using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Particles;

/// <summary>A value chosen at random between two, or a fixed one.</summary>
public readonly record struct Between(float Least, float Most)
{
    public static implicit operator Between(float fixedValue) => new(fixedValue, fixedValue);
    public static implicit operator Between((float Least, float Most) pair) => new(pair.Least, pair.Most);
    public float Pick(Random random) => float.Lerp(Least, Most, random.NextSingle());
}

/// <summary>A colour chosen at random between two, or a fixed one.</summary>
public readonly record struct BetweenColours(Colour One, Colour Other)
{
    public static implicit operator BetweenColours(Colour fixedColour) => new(fixedColour, fixedColour);
    public static implicit operator BetweenColours((Colour One, Colour Other) pair) => new(pair.One, pair.Other);
    public Colour Pick(Random random) => Colour.Mix(One, Other, random.NextSingle());
}

/// <summary>Particles that all appear together, some seconds after the start of playing.</summary>
public readonly record struct Burst(float At, int Count);

/// <summary>
/// How an emitter's particles appear, move and look. Lengths are canvas units, angles are degrees counter-clockwise from the right.
/// </summary>
public sealed record ParticleStyle(string Picture)
{
    /// <summary>Seconds after which the emitter stops or, if it loops, starts again.</summary>
    public float Duration { get; init; } = 1;
    public bool Loops { get; init; }

    /// <summary>Particles per second.</summary>
    public float Rate { get; init; }
    public IReadOnlyList<Burst> Bursts { get; init; } = [];
    public int Most { get; init; } = 500;

    /// <summary>The box around the emitter in which particles appear.</summary>
    public Vector2 Area { get; init; }

    public Between Lifetime { get; init; } = 1;
    public Between Direction { get; init; } = (0, 360);
    public Between Speed { get; init; }
    public Between Size { get; init; } = 32;
    public Between Rotation { get; init; }

    /// <summary>Degrees per second.</summary>
    public Between Spin { get; init; }
    public BetweenColours Colour { get; init; } = Drawing.Colour.White;

    /// <summary>Added to the speed each second; downwards is negative.</summary>
    public float Gravity { get; init; }

    /// <summary>Limits the speed by the particle's age. Each particle has its own limit between two curves. Null: no limit.</summary>
    public SpeedLimit? SpeedLimit { get; init; }

    /// <summary>A factor for the size, by the particle's age. Null: the size stays.</summary>
    public LifeCurve? SizeOverLife { get; init; }

    /// <summary>Colours that a particle takes on one after the other, evenly spread over its life.</summary>
    public IReadOnlyList<Colour> ColourOverLife { get; init; } = [];

    /// <summary>Whether the particles add light to what is behind them instead of covering it.</summary>
    public bool IsLight { get; init; }
}

/// <summary>
/// The two curves between which the highest speed of each particle lies. Both are multiplied by <paramref name="Highest"/>.
/// </summary>
public sealed record SpeedLimit(LifeCurve Lower, LifeCurve Upper, float Highest);
