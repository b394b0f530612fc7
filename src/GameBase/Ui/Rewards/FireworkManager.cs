using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Particles;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Ui;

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

    /// <summary>Two rings, one inside the other.</summary>
    private static readonly ParticleStyle m_Rings = m_Sparks with
    {
        Bursts = [new Burst(0, 34), new Burst(0.25f, 22)],
        Lifetime = (1.2f, 1.4f),
        Speed = (370, 400),
        Size = (34, 48),
        Gravity = -90,
    };

    private static readonly BetweenColours[] m_Colours =
        [((Colour)"#FFE08A", (Colour)"#FF9846"), ((Colour)"#8FD3A0", (Colour)"#FFF6E0"), ((Colour)"#B9DCFA", (Colour)"#6FAEE8"),
            ((Colour)"#FFB0C8", (Colour)"#F0605A")];

    /// <summary>Usual number of seconds from one firework to the next.</summary>
    private const float PACE = 0.5f;

    private readonly List<ParticleView> m_Fireworks = [];
    private readonly List<ParticleView> m_RingFireworks = [];

    private static Vector2 AnyPlace => new(Random.Shared.Next(-540, 540), Random.Shared.Next(-432, 432));
    private static Vector2 AnyHighPlace => new(Random.Shared.Next(-640, 640), Random.Shared.Next(80, 400));

    /// <param name="position">The position, counted from the middle of the screen.</param>
    /// <param name="inRings">Whether the sparks form rings, as for prizes. If not, they fly in all directions.</param>
    public void PlayFirework(Vector2 position, bool inRings = true)
    {
        var (pool, style) = inRings ? (m_RingFireworks, m_Rings) : (m_Fireworks, m_Sparks);
        var firework = pool.Find(static view => !view.IsPlaying) ?? Make(pool, style);
        firework.Position = position;
        firework.Play();
        SoundManager.Instance.PlaySound(SoundNames.FIREWORK, oneShot: true);
    }

    /// <summary>
    /// Plays fireworks in bursts until the routine is stopped. While the player is using another program, there are none, since nobody sees
    /// them.
    /// </summary>
    public IEnumerator KeepCelebrating(bool inRings = true)
    {
        while (true)
        {
            for (var left = Random.Shared.Next(2, 5); left > 0; left--)
            {
                if (!Stage.Current.Host.IsInBackground) PlayFirework(AnyPlace, inRings);
                yield return new Seconds(PACE);
            }
            yield return new Seconds(0.25f + 0.25f * Random.Shared.NextSingle());
        }
    }

    /// <summary>Plays several fireworks, one after the other, at random places.</summary>
    /// <param name="isHigh">Whether they all appear in the upper part of the screen, above what the player has won.</param>
    /// <param name="pace">Seconds from one firework to the next.</param>
    public void Celebrate(int count, bool inRings = true, bool isHigh = true, float pace = PACE)
    {
        for (var i = 0; i < count; i++)
            Node.DelayedAction(() => PlayFirework(isHigh ? AnyHighPlace : AnyPlace, inRings), pace * i);
    }

    protected override void OnCreate() => (Node.Stretch, Node.Layer) = (0, UiLayers.Effects);

    private ParticleView Make(List<ParticleView> pool, ParticleStyle style)
    {
        var firework = new ParticleView(style with { Colour = m_Colours[pool.Count % m_Colours.Length] });
        pool.Add(firework);
        Node.Add(firework);
        return firework;
    }
}
