using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Particles;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Sounds;

namespace Quillfern.Game.Ui;

/// <summary>Shows fireworks over whatever is on the screen, and reuses their particle views.</summary>
public sealed class FireworkManager : Singleton<FireworkManager>
{
    private static readonly ParticleStyle m_Sparks = new("fx/spark")
    {
        Bursts = [new Burst(0, 46)],
        Lifetime = (0.9f, 1.5f),
        Speed = (120, 620),
        Size = (26, 54),
        Gravity = -260,
        SizeOverLife = new LifeCurve(new(0, 0.4f, 0, 6), new(0.2f, 1), new(1, 0, -1, 0)),
        IsLight = true,
    };

    private static readonly BetweenColours[] m_Colours =
        [((Colour)"#FFE08A", (Colour)"#FF9846"), ((Colour)"#8FD3A0", (Colour)"#FFF6E0"), ((Colour)"#B9DCFA", (Colour)"#6FAEE8"),
            ((Colour)"#FFB0C8", (Colour)"#F0605A")];

    private readonly List<ParticleView> m_Fireworks = [];

    /// <param name="position">The position, counted from the middle of the screen.</param>
    public void PlayFirework(Vector2 position)
    {
        var firework = m_Fireworks.Find(static view => !view.IsPlaying) ?? Make();
        firework.Position = position;
        firework.Play();
        SoundManager.Instance.PlaySound(SoundNames.FIREWORK, oneShot: true);
    }

    /// <summary>Plays several fireworks, one after the other, at random places in the upper part of the screen.</summary>
    public void Celebrate(int count)
    {
        for (var i = 0; i < count; i++)
            Node.DelayedAction(() => PlayFirework(new Vector2(Random.Shared.Next(-640, 640), Random.Shared.Next(80, 400))), 0.35f * i);
    }

    protected override void OnCreate() => (Node.Stretch, Node.Layer) = (0, UiLayers.Effects);

    private ParticleView Make()
    {
        var firework = new ParticleView(m_Sparks with { Colour = m_Colours[m_Fireworks.Count % m_Colours.Length] });
        m_Fireworks.Add(firework);
        Node.Add(firework);
        return firework;
    }
}
