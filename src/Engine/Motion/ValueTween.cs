using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Motion;

internal sealed class ValueTween<TTarget, TValue>(
    TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue> set, TValue to, float seconds, Ease ease) : Tween
    where TValue : struct
{
    private TValue m_From;

    private protected override float Length => seconds;

    private protected override void Begin() => m_From = get(target);

    private protected override void Show(int round, float time)
    {
        var part = seconds > 0 ? time / seconds : 1;
        part = ease.At(Kind == Rounds.Yoyo && round % 2 == 1 ? 1 - part : part);
        if (Kind == Rounds.Incremental) part += round;
        set(target, Mixing<TValue>.Mix(m_From, to, part));
    }

    private protected override void Restore() => set(target, m_From);

    internal override bool MovesTheSameAs(Tween other) =>
        Target is not null && other is ValueTween<TTarget, TValue> same && ReferenceEquals(same.Target, Target) && same.Setter == Setter;

    private Action<TTarget, TValue> Setter => set;
}

/// <summary>
/// Interpolates between two values. With a part below 0 or above 1, the result is outside of these values, except for colours.
/// </summary>
internal static class Mixing<T>
{
    public static readonly Func<T, T, float, T> Mix = (Func<T, T, float, T>)Find();

    private static Delegate Find() => default(T) switch
    {
        float => (float from, float to, float part) => float.Lerp(from, to, part),
        Vector2 => (Vector2 from, Vector2 to, float part) => Vector2.Lerp(from, to, part),
        Colour => (Colour from, Colour to, float part) => Colour.Mix(from, to, part),
        // Large numbers lose their last digits in the calculation, so the end value is returned as it is.
        long => (long from, long to, float part) => part == 1 ? to : from + (long)Math.Round(((double)to - from) * part),
        _ => throw new NotSupportedException($"{typeof(T).Name} can't be tweened."),
    };
}
