using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>Rays of light that turn behind a picture.</summary>
public sealed class TurningRays : Image
{
    private readonly float m_SecondsAround;
    private Tween? m_Turning;

    /// <param name="secondsAround">Seconds for one full turn. 0 if the rays don't turn.</param>
    public TurningRays(float size, float secondsAround = 24) : base("fx/rays", size) => (m_SecondsAround, Light) = (secondsAround, true);

    protected override void OnEnable()
    {
        if (m_SecondsAround > 0) m_Turning = this.TweenRotation(Rotation - 360, m_SecondsAround, Ease.Linear).Forever();
    }

    protected override void OnDisable() => m_Turning?.Kill();
}
