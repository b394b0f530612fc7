using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>Rays and falling leaves around a winner's seat. It takes itself away when it is over.</summary>
public sealed class WinnerLight : Node
{
    private const float FADE = 0.3f;

    private static readonly ParticleStyle m_Leaves = new("fx/leaf")
    {
        Bursts = [new Burst(0, 40)],
        Lifetime = (1.2f, 2.2f),
        Direction = (30, 150),
        Speed = (180, 620),
        Gravity = -640,
        Size = (16, 30),
        Rotation = (0, 360),
        Spin = (-240, 240),
        Colour = ((Colour)"#8BE08A", (Colour)"#FFB53E"),
        ColourOverLife = [Colour.White, Colour.White, Colour.Clear],
    };

    private static readonly ParticleStyle m_Sparks = new("fx/spark")
    {
        Duration = 2,
        Rate = 7,
        Area = new Vector2(300, 260),
        Lifetime = (0.5f, 0.9f),
        Size = (28, 56),
        SizeOverLife = new LifeCurve(new(0, 0, 0, 6), new(0.4f, 1), new(1, 0, -2, 0)),
        IsLight = true,
    };

    private readonly Image m_Rays = new("fx/rays", 470) { Light = true, Alpha = 0.8f };

    public WinnerLight()
    {
        Alpha = 0;
        Add(new Image("fx/glow", 420) { Tint = "#FFC65A", Light = true, Alpha = 0.55f });
        Add(m_Rays);
    }

    /// <param name="seconds">How long it shines.</param>
    /// <param name="over">Where leaves and sparks fall: over the seats.</param>
    public void Shine(float seconds, Node over)
    {
        this.TweenAlpha(1, FADE, Ease.Linear);
        m_Rays.TweenRotation(-360, 24, Ease.Linear).Forever();
        this.TweenAlpha(0, FADE, Ease.Linear).Delay(seconds).OnComplete(Destroy);
        foreach (var style in (ParticleStyle[])[m_Leaves, m_Sparks])
        {
            var fall = new ParticleView(style) { Position = Position, Scale = Scale, PlaysAtOnce = true };
            over.Add(fall);
            fall.TweenAlpha(0, FADE, Ease.Linear).Delay(seconds).OnComplete(fall.Destroy);
        }
    }
}
