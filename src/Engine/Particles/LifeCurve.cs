using Quillfern.Engine.Motion;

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
        return Hermite.At(from.Value, from.Leaving, to.Value, to.Arriving, span, (time - from.Time) / span);
    }
}
