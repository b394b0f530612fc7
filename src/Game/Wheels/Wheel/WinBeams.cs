using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>Two beams that point at the winning slice, in front of turning rays.</summary>
internal sealed class WinBeams : Node
{
    private const float SWING = 14, SWING_SECONDS = 0.5f;

    private readonly Image m_Left, m_Right;

    public WinBeams(Colour colour)
    {
        (m_Left, m_Right) = (Beam(colour), Beam(colour));
        Add(new TurningRays(1700) { Alpha = 0.5f }, m_Left, m_Right);
    }

    protected override void OnEnable()
    {
        m_Left.Rotation = m_Right.Rotation = 0;
        m_Left.TweenRotation(SWING, SWING_SECONDS, Ease.OutBack).Replacing();
        m_Right.TweenRotation(-SWING, SWING_SECONDS, Ease.OutBack).Replacing();
    }

    private static Image Beam(Colour colour) => new("fx/beam", 360) { Pivot = Anchors.Bottom, Y = -60, Light = true, Alpha = 0.7f, Tint = colour };
}
