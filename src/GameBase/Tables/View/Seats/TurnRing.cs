using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The ring round the player whose turn it is. It empties as their time runs out.</summary>
public sealed class TurnRing : Node, IUpdate
{
    private const float WIDTH = 184, TIP_RADIUS = 72;
    private const float LAST_SECONDS = 2.64f;

    private static readonly Colour m_Early = "#8BE08A", m_Middle = "#FFB43E", m_Late = "#F0605A";

    private readonly Image m_Fill = new("ui/turn_ring_fill", WIDTH) { FillForm = FillForm.CounterClockwise };
    private readonly Image m_Tip = new("ui/turn_ring_tip", 34);
    private float m_Seconds;
    private bool m_RunsOut;
    private double m_EndsAt;

    /// <summary>Whether the turn is over. The ring then shrinks for a moment, and no longer reports the last seconds.</summary>
    private bool m_HasStopped;

    /// <summary>The frame in which the turn has begun.</summary>
    private long m_BeganIn;

    /// <summary>
    /// Raised with true when the last seconds of the turn begin, and with false when they are over or the player has acted.
    /// </summary>
    public event Action<bool>? RunsOut;

    /// <summary>Raised when the time is over and the player hasn't acted.</summary>
    public event Action? RanOut;

    public TurnRing()
    {
        Add(new Image("ui/turn_ring_base", WIDTH));
        Add(m_Fill);
        Add(m_Tip);
        Active = false;
    }

    /// <summary>The seconds left, by a clock that the player can't change.</summary>
    public float Left => Active ? (float)Math.Max(0, m_EndsAt - Stage.Current.Time.Real) : 0;

    /// <param name="seconds">The seconds left.</param>
    /// <param name="all">The full time of the turn, for a player who joins during it. If it is shorter than the time left, the ring starts
    /// full.</param>
    public void Start(float seconds, float all = 0.01f)
    {
        (m_Seconds, m_EndsAt, m_HasStopped) = (Math.Max(seconds, all), Stage.Current.Time.Real + seconds, false);
        m_BeganIn = Stage.Current.Time.Frame;
        Tween.Kill(this);
        (Active, Scale) = (true, new Vector2(0.6f));
        this.TweenScale(1, 0.33f, Ease.OutBack);
        Update();
    }

    public void Stop(bool instant)
    {
        if (!Active) return;
        m_HasStopped = true;
        Hurry(false);
        Tween.Kill(this);
        // An answer chosen in advance ends the turn at once, so the ring was never seen.
        if (instant || m_BeganIn == Stage.Current.Time.Frame) Active = false;
        else this.TweenScale(0, 0.2f, Ease.InCubic).OnComplete(() => Active = false);
    }

    public void Update()
    {
        var left = Math.Clamp(Left / m_Seconds, 0, 1);
        Hurry(!m_HasStopped && Left is > 0 and < LAST_SECONDS);
        m_Fill.Fill = left;
        m_Fill.Tint = left > 0.25f ? Colour.Mix(m_Middle, m_Early, 4 * left - 1) : Colour.Mix(m_Late, m_Middle, 4 * left);
        var (sine, cosine) = MathF.SinCos((1 - left) * MathF.Tau);
        m_Tip.Position = TIP_RADIUS * new Vector2(sine, cosine);
        m_Tip.Rotation = -(1 - left) * 360 - 90;
        if (left > 0 || m_HasStopped) return;
        Stop(instant: false);
        RanOut.Raise();
    }

    private void Hurry(bool hurries)
    {
        if (hurries == m_RunsOut) return;
        m_RunsOut = hurries;
        RunsOut.Raise(hurries);
    }
}
