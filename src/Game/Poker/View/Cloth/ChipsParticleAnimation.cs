using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Poker.View;

/// <summary>Chips of one kind that fly one after the other along a curve, and spin as they go.</summary>
public sealed class ChipsParticleAnimation : Node
{
    private const float SIZE = 46;

    /// <summary>World units per second, before <see cref="Animate"/> multiplies them by its <c>time</c>.</summary>
    private const float SPEED = 10;

    private static readonly ParticleStyle m_Style = new("chips/chip_01_50_flat") { Lifetime = 1000, Rotation = (0, 360), Most = 60 };

    private readonly ParticleView m_Chips = new(m_Style);

    public ChipsParticleAnimation() => Add(m_Chips);

    public bool Animating { get; private set; }
    public Colour Tint { get => m_Chips.Tint; set => m_Chips.Tint = value; }

    /// <summary>
    /// Starts the flight. Positions are in the node's own space. In spite of its name, a higher <paramref name="time"/> makes the chips
    /// faster.
    /// </summary>
    public void Animate(
        Vector2 from, Vector2 to, float time, float interval, int amount, Ease ease, Picture picture, float bend, float delay)
    {
        // In world units, since a path bends less if it is narrower than one of them.
        var curve = new BezierCurve(from / Screen.WORLD_UNIT, to / Screen.WORLD_UNIT, bend);
        var seconds = curve.GetMagnitude() / time / SPEED;
        var whole = seconds + Math.Max(0, amount - 1) * interval;
        Animating = true;
        m_Chips.Picture = picture;
        m_Chips.ClearParticles();
        m_Chips.Emitter.Emit(amount);
        foreach (ref var chip in m_Chips.Emitter.Particles) chip.Size = 0;
        Tween.Between(0, whole, whole, Move, Ease.Linear).Of(this).Delay(delay).OnComplete(End);

        void Move(float now)
        {
            var chips = m_Chips.Emitter.Particles;
            for (var i = 0; i < chips.Length; i++)
            {
                var part = (now - i * interval) / seconds;
                chips[i].Position = curve.GetPoint(ease.At(Math.Clamp(part, 0, 1))) * Screen.WORLD_UNIT;
                chips[i].Size = part is > 0 and < 1 ? SIZE : 0;
                chips[i].Tilt = part * 300 + i * 40;
            }
        }
    }

    private void End()
    {
        m_Chips.ClearParticles();
        Animating = false;
    }
}

/// <summary>Lets chips fly over the table. Finished animations are reused.</summary>
public sealed class ChipsParticlesManager : Node
{
    private const float SHADOW = 0.2f;

    private readonly List<ChipsParticleAnimation> m_Pool = [];

    /// <summary>Lets chips fly over the table, with their shadows straight below. Positions are on the canvas.</summary>
    public void Animate(Vector2 from, Vector2 to, float time, float interval, int amount, Ease ease, int kind, float bend, float delay = 0)
    {
        var picture = Stage.Current.Host.Pictures[PokerChipsStack.PictureOf(kind, flat: true)];
        var (start, end) = (ToLocal(from), ToLocal(to));
        Idle(Colour.Black, SHADOW).Animate(start, end, time, interval, amount, ease, picture, 0, delay);
        Idle(Colour.White, 1).Animate(start, end, time, interval, amount, ease, picture, bend, delay);
    }

    private ChipsParticleAnimation Idle(Colour tint, float alpha)
    {
        var flight = m_Pool.Find(static one => !one.Animating);
        if (flight is null)
        {
            m_Pool.Add(flight = new ChipsParticleAnimation());
            Add(flight);
        }
        flight.BringToFront();
        (flight.Tint, flight.Alpha) = (tint, alpha);
        return flight;
    }
}
