namespace Quillfern.Engine.Particles;

/// <summary>A value at a moment of a life from 0 to 1, with the slopes in which the curve arrives and leaves.</summary>
public readonly record struct LifeKey(float Time, float Value, float Arriving = 0, float Leaving = 0);

/// <summary>A value that changes over a particle's life.</summary>
public sealed class LifeCurve(params LifeKey[] keys)
{
    public float At(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == 0) return keys[0].Value;
        if (next == keys.Length) return keys[^1].Value;
        var (from, to) = (keys[next - 1], keys[next]);
        // An endless slope means a step.
        if (!float.IsFinite(from.Leaving) || !float.IsFinite(to.Arriving)) return from.Value;
        var span = to.Time - from.Time;
        var u = (time - from.Time) / span;
        var left = 1 - u;
        return from.Value * (1 + 2 * u) * left * left + from.Leaving * span * u * left * left
            + to.Value * u * u * (3 - 2 * u) - to.Arriving * span * u * u * left;
    }
}
