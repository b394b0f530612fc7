using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Cups;

/// <summary>A candle that burns down until the blinds rise.</summary>
internal sealed class Candle : Node
{
    private const float HEIGHT = 91;

    private readonly Node m_Flame = new() { Content = { new Image("cups/candle_flame", 108) { Y = 36 } } };
    private readonly Image m_Wax = new("cups/candle_wax", 40) { FillForm = FillForm.Downwards, Pivot = Anchors.Top };

    /// <param name="left">The share of the candle that hasn't burnt yet, from 0 to 1.</param>
    public Candle(float left)
    {
        Add(m_Flame);
        Add(m_Wax);
        Add(new Image("cups/candle_holder", 108) { Position = new Vector2(4, -48) });
        Left = left;
    }

    public float Left
    {
        get;
        set
        {
            field = value;
            (m_Flame.Y, m_Wax.Y, m_Wax.Fill) = (-40 + HEIGHT * value, -40 + HEIGHT * value, value);
        }
    }

    /// <summary>Whether the flame flickers, because the candle is nearly out.</summary>
    public bool Flickers
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Tween.Kill(m_Flame);
            (m_Flame.Scale, m_Flame.Rotation, m_Flame.Alpha) = (Vector2.One, 0, 1);
            if (!value) return;
            m_Flame.Rotation = -5;
            m_Flame.TweenRotation(5, 0.17f, Ease.InOutSine).Forever(Rounds.Yoyo);
            m_Flame.TweenScale(new Vector2(0.84f, 1.14f), 0.11f, Ease.InOutSine).Forever(Rounds.Yoyo);
            m_Flame.TweenAlpha(0.7f, 0.29f, Ease.InOutSine).Forever(Rounds.Yoyo);
        }
    }

    /// <summary>Replaces the candle with a new one.</summary>
    public void Renew()
    {
        (Left, Flickers) = (1, false);
        var size = Scale;
        Scale = size with { Y = 0 };
        this.TweenScale(size, 0.33f, Ease.OutBack).Replacing();
    }
}
