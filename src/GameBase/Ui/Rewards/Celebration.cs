using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Particles;

namespace Quillfern.GameBase.Ui;

/// <summary>Creates particles for moments of joy: leaves in the game's colours, and sparks.</summary>
public static class Celebration
{
    private static readonly BetweenColours[] m_Colours =
    [
        ((Colour)"#8FD3A0", (Colour)"#5FC98A"), ((Colour)"#FFE08A", (Colour)"#FFB53E"), ((Colour)"#FF9846", (Colour)"#F0605A"),
        ((Colour)"#B9DCFA", (Colour)"#6FAEE8"), (Colour)"#FFF6E0",
    ];

    private static readonly ParticleStyle m_Leaf = new("fx/leaf")
    {
        Size = (20, 38),
        Rotation = (0, 360),
        Spin = (-200, 200),
        ColourOverLife = [Colour.White, Colour.White, Colour.White, Colour.Clear],
    };

    /// <summary>Throws leaves into the air once, from a box of this size.</summary>
    /// <param name="after">Seconds until then.</param>
    public static Node Burst(Vector2 area, float after = 0.25f) => InEachColour(m_Leaf with
    {
        Bursts = [new Burst(after, 18)],
        Area = area,
        Lifetime = (1.3f, 2.1f),
        Direction = (35, 145),
        Speed = (160, 620),
        Gravity = -520,
    });

    /// <summary>Lets leaves sail down from the upper edge for as long as the node is shown.</summary>
    public static Node Rain()
    {
        var rain = InEachColour(m_Leaf with
        {
            Loops = true,
            Rate = 3.2f,
            Area = new Vector2(2600, 40),
            Lifetime = (4.5f, 6),
            Direction = (-105, -75),
            Speed = (130, 230),
        });
        rain.Anchor = Anchors.Top;
        rain.Y = 40;
        return rain;
    }

    /// <summary>Makes sparks glitter at random places in a box of this size.</summary>
    public static Node Sparks(Vector2 area) => new ParticleView(new ParticleStyle("fx/spark")
    {
        Loops = true,
        Rate = 5,
        Area = area,
        Lifetime = (0.7f, 1.2f),
        Size = (36, 84),
        SizeOverLife = new LifeCurve(new(0, 0, 0, 6), new(0.4f, 1), new(1, 0, -2, 0)),
    })
    { PlaysWhenEnabled = true };

    private static Node InEachColour(ParticleStyle style)
    {
        var all = new Node();
        foreach (var colour in m_Colours) all.Add(new ParticleView(style with { Colour = colour }) { PlaysWhenEnabled = true });
        return all;
    }
}
