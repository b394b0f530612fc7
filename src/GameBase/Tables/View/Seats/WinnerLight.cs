using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>Rays around a winner's seat, with falling leaves after a showdown or a blackjack. The node destroys itself at the end.</summary>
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

    private static ParticleStyle Emblems(string emblem) => m_Leaves with
    {
        Picture = emblem,
        Bursts = [new Burst(0, 12), new Burst(0.5f, 8)],
        Size = (44, 76),
        Colour = Colour.White,
        Spin = (-90, 90),
        Rotation = (-30, 30),
        Lifetime = (1.6f, 2.4f),
    };

    private static readonly ParticleStyle m_Sparks = new("fx/spark")
    {
        Duration = 2,
        Rate = 7,
        Area = new Vector2(320, 150),
        Lifetime = (0.5f, 0.9f),
        Size = (28, 56),
        SizeOverLife = new LifeCurve(new(0, 0, 0, 6), new(0.4f, 1), new(1, 0, -2, 0)),
        IsLight = true,
    };

    public WinnerLight()
    {
        Alpha = 0;
        Add(new Image("fx/glow", 420) { Tint = "#FFC65A", Light = true, Alpha = 0.55f });
        Add(new TurningRays(470) { Alpha = 0.8f });
    }

    /// <summary>
    /// Adds leaves and sparks. The leaves fall behind the seats, so that names and chips stay readable, and the sparks appear in front of
    /// them.
    /// </summary>
    public void Celebrate(float seconds, Node over)
    {
        var sparks = new ParticleView(m_Sparks) { Position = Position + new Vector2(0, 24), Scale = Scale, PlaysWhenEnabled = true };
        over.Add(sparks);
        sparks.TweenAlpha(0, FADE, Ease.Linear).Delay(seconds).OnComplete(sparks.Destroy);
        Add(new ParticleView(m_Leaves) { PlaysWhenEnabled = true });
        Shine(seconds);
    }

    /// <summary>Throws up emblems of the event for which the table is decorated.</summary>
    /// <param name="emblem">The name of the emblem's picture.</param>
    public void Throw(string emblem) => Add(new ParticleView(Emblems(emblem)) { PlaysWhenEnabled = true });

    public void Shine(float seconds)
    {
        this.TweenAlpha(1, FADE, Ease.Linear);
        this.TweenAlpha(0, FADE, Ease.Linear).Delay(seconds).OnComplete(Destroy);
    }
}
