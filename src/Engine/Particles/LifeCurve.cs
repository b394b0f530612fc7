using Quillfern.Engine.Motion;

namespace Quillfern.Engine.Particles;

/// <summary>
/// A point of a <see cref="LifeCurve"/>: the time in the particle's life from 0 to 1, the value, and the slopes before and after it.
/// </summary>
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
        // An infinite slope means a step.
        if (!float.IsFinite(from.Leaving) || !float.IsFinite(to.Arriving)) return from.Value;
        var span = to.Time - from.Time;
        return Hermite.At(from.Value, from.Leaving, to.Value, to.Arriving, span, (time - from.Time) / span);
    }
}
