namespace Quillfern.Engine;

/// <summary>Time as the frames see it. A frame never counts for more than a third of a second of game time, however long it took.</summary>
public sealed class GameTime
{
    private const float LONGEST_STEP = 1 / 3f;

    /// <summary>0 makes countdowns, waits and tweens stand still; the server clock goes on.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Seconds of game time since the start.</summary>
    public double Scaled { get; private set; }

    /// <summary>Seconds since the start by a clock that nobody can set.</summary>
    public double Real { get; private set; }

    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    public long Frame { get; private set; }

    internal void Advance(float seconds)
    {
        RealDelta = seconds;
        Delta = Math.Min(seconds, LONGEST_STEP) * Scale;
        Real += seconds;
        Scaled += Delta;
        Frame++;
    }
}
