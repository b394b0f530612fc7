namespace Quillfern.Engine;

/// <summary>The time that game code uses. Even after a very long frame, game time advances by at most a third of a second.</summary>
public sealed class GameTime
{
    private const float LONGEST_STEP = 1 / 3f;

    /// <summary>
    /// The speed of game time. At 0, countdowns stand still, and so do waits and tweens that don't use real time. The server clock goes on.
    /// </summary>
    public float Scale { get; set; } = 1;

    /// <summary>Seconds of game time since the start.</summary>
    public double Scaled { get; private set; }

    /// <summary>Seconds since the start, whatever the <see cref="Scale"/> is and even if the system's clock is changed.</summary>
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
