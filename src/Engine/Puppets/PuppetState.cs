/*
 * Holds what a puppet remembers for each slot and each springy bone between steps. In every step,
 * a slot goes through Rest, then Show for the tracks from low to high, then Apply with the
 * finished pose. Sway changes its own struct, so it must be called on the stored element and not
 * on a copy.
 */
using System.Numerics;

namespace Quillfern.Engine.Puppets;

/// <summary>What a slot shows now.</summary>
internal sealed class PuppetSlotState
{
    /// <summary>
    /// True once a picture that doesn't give way was shown in this step; later ones that give way
    /// are then ignored.
    /// </summary>
    private bool m_IsTaken;

    public string? Picture { get; private set; }
    public float Alpha { get; private set; }
    public float Bend { get; private set; }

    public void Rest(PuppetSlot slot) => (Picture, m_IsTaken) = (slot.Picture, false);

    public void Show(string picture, bool givesWay)
    {
        if (givesWay && m_IsTaken) return;
        (Picture, m_IsTaken) = (picture, !givesWay);
    }

    public void Apply(PuppetSlot slot, ReadOnlySpan<float> pose) =>
        (Alpha, Bend) = (Math.Clamp(slot.Alpha + pose[Pose.ALPHA], 0, 1), 1 + pose[Pose.BEND]);
}

/// <summary>
/// Lets a bone lag behind and swing. A point follows the bone's tip like a weight on a spring, and the bone turns towards that point.
/// </summary>
internal struct PuppetSpringState
{
    private const float STEPS_PER_SECOND = 120;

    private Vector2 m_Place, m_Speed;
    private bool m_IsAwake;

    public Matrix3x2 Sway(PuppetSpring spring, Matrix3x2 bone, float seconds)
    {
        var goal = Vector2.Transform(spring.Tip, bone);
        // Starts at the goal, so that the figure doesn't swing in from 0, 0.
        if (!m_IsAwake) (m_Place, m_IsAwake) = (goal, true);
        // Short steps keep the spring steady at low frame rates: 0.02 seconds become 3 steps. With
        // 0 seconds there are none, and the point stays.
        var steps = (int)MathF.Ceiling(seconds * STEPS_PER_SECOND);
        var (rate, step) = (spring.Rate * MathF.Tau, seconds / Math.Max(steps, 1));
        for (var i = 0; i < steps; i++)
        {
            m_Speed += ((goal - m_Place) * rate * rate - m_Speed * 2 * spring.Calm * rate) * step;
            m_Place += m_Speed * step;
        }
        var (to, now) = (goal - bone.Translation, m_Place - bone.Translation);
        // The signed angle from the tip to the lagging point, from their cross and dot products.
        var turn = MathF.Atan2(to.X * now.Y - to.Y * now.X, Vector2.Dot(to, now)) * spring.Gain;
        var limit = float.DegreesToRadians(spring.Limit);
        // Tanh nears the limit softly: with a limit of 30 degrees, a turn of 30 becomes about 23.
        return bone * Matrix3x2.CreateRotation(limit * MathF.Tanh(turn / limit), bone.Translation);
    }
}
