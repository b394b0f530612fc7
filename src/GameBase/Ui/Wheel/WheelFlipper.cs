using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Ui;

/// <summary>The leather tongue above a wheel. The passing pins bend it, and it springs back.</summary>
internal sealed class WheelFlipper : Image
{
    private const float SPRING = 800, DAMPING = 30;
    private const float MOST_STEP = 0.02f;
    private const float BEND = 57;

    /// <summary>
    /// The range in which a pin bends the flipper: degrees before the pin has reached the middle of the flipper, and degrees after that.
    /// </summary>
    private const float BEFORE = 4, AFTER = 5.9f;
    private const double SECONDS_BETWEEN_SOUNDS = 0.05;

    private float m_Speed;
    private double m_LastSound;

    public WheelFlipper(string picture) : base(picture) => (Pivot, Y) = (new Vector2(0.5f, 1 - 44f / 196), 452);

    public bool IsSilent { get; set; }

    /// <param name="from">The wheel's angle in the last frame, in degrees.</param>
    /// <param name="to">The wheel's angle now.</param>
    /// <param name="gap">The angle between two pins.</param>
    public void PassPins(float from, float to, float gap)
    {
        // There is no pin in the middle of a slice: the nearest ones are half a gap away.
        var (before, now) = (from / gap - 0.5f, to / gap - 0.5f);
        if (MathF.Floor(before) != MathF.Floor(now)) Click();
        var side = Math.Sign(to - from);
        var past = side * (now - MathF.Round(now)) * gap;
        if (side != 0 && past > -BEFORE && past < AFTER)
        {
            // The flipper bends quickly at first and then more slowly. Where it is bent most, the pin lets it go.
            (Rotation, m_Speed) = (side * BEND * Ease.OutQuad.At((past + BEFORE) / (BEFORE + AFTER)), 0);
            return;
        }
        for (var left = Math.Min(Stage.Current.Time.Delta, 0.2f); left > 0; left -= MOST_STEP)
        {
            var step = Math.Min(left, MOST_STEP);
            m_Speed += step * (-SPRING * Rotation - DAMPING * m_Speed);
            Rotation = Math.Clamp(Rotation + step * m_Speed, -BEND, BEND);
        }
    }

    private void Click()
    {
        if (IsSilent || Stage.Current.Time.Scaled - m_LastSound < SECONDS_BETWEEN_SOUNDS) return;
        m_LastSound = Stage.Current.Time.Scaled;
        SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_PIN_HIT, oneShot: true);
    }
}
