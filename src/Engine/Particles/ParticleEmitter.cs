using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Particles;

/// <summary>One particle. To move particles by hand, change them in <see cref="ParticleEmitter.Particles"/>.</summary>
public struct Particle
{
    public Vector2 Position, Velocity;
    public float Size, Rotation, Spin;

    /// <summary>The angle in degrees by which the particle is tipped backwards, like a coin in the air.</summary>
    public float Tilt;
    public float Lifetime, Left;
    public Colour Colour;

    /// <summary>A random number from 0 to 1. It decides where the particle's speed limit lies between the two curves.</summary>
    internal float Chance;

    public readonly float Age => Lifetime > 0 ? Math.Clamp(1 - Left / Lifetime, 0, 1) : 1;
}

/// <summary>Creates particles and moves them. Particles keep their order. Their array is used again whenever the emitter plays.</summary>
public sealed class ParticleEmitter(ParticleStyle style, Random? random = null)
{
    // All particles are drawn as one mesh, with four corners each.
    private readonly int m_Most = Math.Min(style.Most, Painter.MOST_CORNERS / 4);
    private readonly Random m_Random = random ?? Random.Shared;
    private Particle[] m_Particles = [];
    private int m_Count;
    private float m_Time, m_Due;

    public ParticleStyle Style { get; } = style;

    /// <summary>The living particles, the oldest first.</summary>
    public Span<Particle> Particles => m_Particles.AsSpan(0, m_Count);
    public bool IsEmitting { get; private set; }
    public bool IsPlaying => IsEmitting || m_Count > 0;

    public void Play() => (IsEmitting, m_Time, m_Due) = (true, 0, 0);

    /// <summary>Creates no more particles. Those that exist live on.</summary>
    public void Stop() => IsEmitting = false;
    public void Clear() => m_Count = 0;

    public void Emit(int count)
    {
        count = Math.Min(count, m_Most - m_Count);
        if (count <= 0) return;
        if (m_Count + count > m_Particles.Length)
            Array.Resize(ref m_Particles, Math.Min(Math.Max(m_Count + count, m_Particles.Length * 2), m_Most));
        for (var i = 0; i < count; i++) m_Particles[m_Count++] = Make();
    }

    private Particle Make()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Style.Direction.Pick(m_Random)));
        var lifetime = Style.Lifetime.Pick(m_Random);
        return new Particle
        {
            Position = Style.Area * new Vector2(m_Random.NextSingle() - 0.5f, m_Random.NextSingle() - 0.5f),
            Velocity = Style.Speed.Pick(m_Random) * new Vector2(cos, sin),
            Size = Style.Size.Pick(m_Random),
            Rotation = Style.Rotation.Pick(m_Random),
            Spin = Style.Spin.Pick(m_Random),
            Colour = Style.Colour.Pick(m_Random),
            Lifetime = lifetime,
            Left = lifetime,
            Chance = m_Random.NextSingle(),
        };
    }

    /// <param name="seconds">The time that has passed.</param>
    public void Step(float seconds)
    {
        Age(seconds);
        if (IsEmitting) EmitDue(seconds);
    }

    private void Age(float seconds)
    {
        var alive = 0;
        for (var i = 0; i < m_Count; i++)
        {
            ref var particle = ref m_Particles[i];
            particle.Left -= seconds;
            if (particle.Left <= 0) continue;
            Move(ref particle, seconds);
            m_Particles[alive++] = particle;
        }
        m_Count = alive;
    }

    private void Move(ref Particle particle, float seconds)
    {
        particle.Velocity.Y += Style.Gravity * seconds;
        if (Style.SpeedLimit is { } limit)
        {
            var most = limit.Highest * float.Lerp(limit.Lower.At(particle.Age), limit.Upper.At(particle.Age), particle.Chance);
            var speed = particle.Velocity.Length();
            if (speed > most) particle.Velocity *= Math.Max(most, 0) / speed;
        }
        particle.Position += particle.Velocity * seconds;
        particle.Rotation += particle.Spin * seconds;
    }

    private void EmitDue(float seconds)
    {
        var (from, until) = (m_Time, m_Time + seconds);
        m_Due += (Style.Loops ? seconds : Math.Min(seconds, Style.Duration - from)) * Style.Rate;
        while (true)
        {
            for (var i = 0; i < Style.Bursts.Count; i++)
                if (Style.Bursts[i].At >= from && Style.Bursts[i].At < until) Emit(Style.Bursts[i].Count);
            if (until < Style.Duration) break;
            if (!Style.Loops)
            {
                Stop();
                break;
            }
            (from, until) = (0, until - Math.Max(Style.Duration, 0.01f));
        }
        m_Time = until;
        Emit((int)m_Due);
        m_Due -= (int)m_Due;
    }
}
