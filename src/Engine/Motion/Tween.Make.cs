namespace Quillfern.Engine.Motion;

/// <summary>Ways to make and to find tweens. Values can be float, Vector2, <see cref="Drawing.Colour"/> or long.</summary>
public abstract partial class Tween
{
    /// <summary>Changes a property of the target to another value. The start value is read when the delay is over.</summary>
    public static Tween To<TTarget, TValue>(
        TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue> set, TValue to, float seconds, Ease ease = default)
        where TTarget : class
        where TValue : struct =>
        new ValueTween<TTarget, TValue>(target, get, set, to, seconds, ease).Of(target);

    /// <summary>
    /// Calls <paramref name="set"/> in each frame with a value that changes from <paramref name="from"/> to <paramref name="to"/>.
    /// </summary>
    public static Tween Between<T>(T from, T to, float seconds, Action<T> set, Ease ease = default) where T : struct =>
        new ValueTween<Action<T>, T>(set, _ => from, static (set, value) => set(value), to, seconds, ease);

    /// <summary>Counts from one whole number to another, and reports each number that it shows, but none twice in a row.</summary>
    public static Tween Count(long from, long to, float seconds, Action<long> set, Ease ease = Ease.Linear)
    {
        long? last = null;
        return Between(from, to, seconds, Report, ease);

        void Report(long number)
        {
            if (number == last) return;
            last = number;
            set(number);
        }
    }

    /// <summary>Stops all tweens with this id or target where they are.</summary>
    public static void Kill(object of) => Stage.Current.Tweens.End(of, complete: false);

    /// <summary>Brings all tweens with this id or target to their end immediately. Endless ones stop where they are.</summary>
    public static void Complete(object of) => Stage.Current.Tweens.End(of, complete: true);

    public static void Pause(object of) => Stage.Current.Tweens.Pause(of, true);
    public static void Resume(object of) => Stage.Current.Tweens.Pause(of, false);

    /// <summary>Whether a tween with this id or target runs or is paused.</summary>
    public static bool Runs(object of) => Stage.Current.Tweens.Runs(of);
}
