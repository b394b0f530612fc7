namespace Quillfern.Engine.Motion;

/// <summary>How a motion speeds up and slows down. <see cref="OutQuad"/> is the default.</summary>
public enum Ease
{
    // The methods of Easing rely on this order: three rows with the same curves.
    OutQuad, OutCubic, OutQuart, OutQuint, OutSine, OutExpo, OutCirc, OutBack, OutElastic, OutBounce,
    InQuad, InCubic, InQuart, InQuint, InSine, InExpo, InCirc, InBack, InElastic, InBounce,
    InOutQuad, InOutCubic, InOutQuart, InOutQuint, InOutSine, InOutExpo, InOutCirc, InOutBack, InOutElastic, InOutBounce,
    Linear,
}

public static class Easing
{
    private const int CURVES = 10;
    private const float OVERSHOOT = 1.70158f;
    private const float WAVE = 0.3f;

    /// <summary>
    /// Returns how much of a motion is done after a share of its time, both from 0 to 1. Back and elastic curves leave this range in
    /// between.
    /// </summary>
    public static float At(this Ease ease, float time)
    {
        if (time <= 0) return 0;
        if (time >= 1) return 1;
        if (ease == Ease.Linear) return time;
        var curve = Ease.InQuad + (int)ease % CURVES;
        return ((int)ease / CURVES) switch
        {
            0 => 1 - In(curve, 1 - time),
            1 => In(curve, time),
            _ => time < 0.5f ? In(curve, 2 * time) / 2 : 1 - In(curve, 2 - 2 * time) / 2,
        };
    }

    private static float In(Ease curve, float t) => curve switch
    {
        Ease.InQuad => t * t,
        Ease.InCubic => t * t * t,
        Ease.InQuart => t * t * t * t,
        Ease.InQuint => t * t * t * t * t,
        Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
        Ease.InExpo => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
        Ease.InBack => t * t * ((OVERSHOOT + 1) * t - OVERSHOOT),
        Ease.InElastic => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)) * MathF.Cos((1 - t) * MathF.Tau / WAVE),
        _ => 1 - Bounce(1 - t),
    };

    /// <summary>Returns the curve of a ball that falls to the ground and bounces three times, each time lower.</summary>
    private static float Bounce(float t)
    {
        const float GRAVITY = 7.5625f, TIMES = 2.75f;
        var (middle, floor) = t switch
        {
            < 1 / TIMES => (0f, 0f),
            < 2 / TIMES => (1.5f / TIMES, 0.75f),
            < 2.5f / TIMES => (2.25f / TIMES, 0.9375f),
            _ => (2.625f / TIMES, 0.984375f),
        };
        return GRAVITY * (t - middle) * (t - middle) + floor;
    }
}
