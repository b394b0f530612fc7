namespace Quillfern.Game.Vault;

/// <summary>
/// The door's lock, which has three circles with a mark on each. Every full turn of the handle, in either direction, brings the mark of the
/// next circle to the top.
/// </summary>
public sealed class VaultLock
{
    public const int CIRCLES = 3;
    private const float FULL_CIRCLE_IN_DEGREES = 360;

    /// <summary>Where the marks are while the vault is locked, in degrees clockwise from the top.</summary>
    private static readonly float[] m_Asleep = [242, 74, 163];

    private float m_Travelled;

    /// <summary>How many circles are open.</summary>
    public int Open => Math.Min(CIRCLES, (int)(m_Travelled / FULL_CIRCLE_IN_DEGREES));

    public void Turn(float degrees) => m_Travelled = Math.Min(CIRCLES * FULL_CIRCLE_IN_DEGREES, m_Travelled + Math.Abs(degrees));

    /// <summary>Returns where the mark of a circle is now, in degrees clockwise from the top.</summary>
    public float MarkOf(int circle) =>
        float.Lerp(m_Asleep[circle], FULL_CIRCLE_IN_DEGREES, Math.Clamp(m_Travelled / FULL_CIRCLE_IN_DEGREES - circle, 0, 1)) % FULL_CIRCLE_IN_DEGREES;
}
