/*
 * Lists particle styles for the gallery, each behind a function that builds a new style and a new
 * view whenever it is called.
 */
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Gallery;

namespace Quillfern.Engine.Particles;

/// <summary>Exhibits that each show something that particles can do.</summary>
public static class ParticleExhibits
{
    /// <summary>
    /// Both slopes are left at 0, so the size shrinks slowly at first and again towards the end.
    /// </summary>
    private static readonly LifeCurve m_Shrinking = new(new(0, 1), new(1, 0));

    /// <summary>
    /// The burst repeats every 2 seconds and no leaf lives longer, so rounds hardly overlap. Its
    /// speed limit starts between 1125 and 1500 and lies between 0 and 75 from age 0.6 on. With
    /// white listed twice, fading begins at half of the life.
    /// </summary>
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Particles, a fountain of light", static () => Show(new ParticleStyle("fx/spark")
        {
            Loops = true, Rate = 150, Lifetime = (1, 2), Direction = (75, 105), Speed = (500, 800), Gravity = -600, Size = (24, 70),
            Colour = ((Colour)"#FFE9A0", (Colour)"#FF9A3C"), SizeOverLife = m_Shrinking, IsLight = true,
        })),
        new("Particles, a burst", static () => Show(new ParticleStyle("fx/leaf")
        {
            Duration = 2, Loops = true, Bursts = [new Burst(0, 80)], Lifetime = (1.2f, 2), Speed = (200, 1500), Rotation = (0, 360), Spin = (-300, 300),
            Size = (30, 60), Colour = ((Colour)"#8BE08A", (Colour)"#FFB53E"), ColourOverLife = [Colour.White, Colour.White, Colour.Clear],
            SpeedLimit = new SpeedLimit(new LifeCurve(new(0, 0.75f), new(0.4f, 0)), new LifeCurve(new(0, 1), new(0.6f, 0.05f)), 1500),
        })),
    ];

    private static ParticleView Show(ParticleStyle style) => new(style) { PlaysWhenEnabled = true, Position = new Vector2(0, -100) };
}
