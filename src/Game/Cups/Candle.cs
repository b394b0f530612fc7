using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Cups;

/// <summary>Burns down until the blinds rise.</summary>
internal sealed class Candle : Node
{
    private const float HEIGHT = 91;

    private readonly Image m_Flame = new("cups/candle_flame", 108);
    private readonly Image m_Wax = new("cups/candle_wax", 40) { FillForm = FillForm.Downwards, Pivot = Anchors.Top };

    /// <param name="left">The part of it that hasn't burnt, 0 to 1.</param>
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
            (m_Flame.Y, m_Wax.Y, m_Wax.Fill) = (-4 + HEIGHT * value, -40 + HEIGHT * value, value);
        }
    }
}
