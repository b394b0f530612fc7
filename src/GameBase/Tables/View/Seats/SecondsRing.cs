/*
 * Counts down by real time: Start fixes the end, and Update derives both the ring and the number
 * from the time left until then.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>A small ring that empties while the seconds left are counted down inside it.</summary>
public sealed class SecondsRing : Node, IUpdate
{
    private readonly Image m_Fill;
    private readonly Label m_Left;
    private double m_EndsAt;
    /// <summary>
    /// Not zero, so that an Update before the first Start doesn't divide zero by zero.
    /// </summary>
    private float m_Seconds = 1;

    public SecondsRing(float size)
    {
        Size = new Vector2(size);
        Add(new Image("ui/turn_ring_base", size));
        Add(m_Fill = new Image("ui/turn_ring_fill", size) { FillForm = FillForm.CounterClockwise, Tint = "#FFB43E" });
        Add(m_Left = new Label("", TextLook.Light, size / 3));
    }

    public bool IsOver => Stage.Current.Time.Real >= m_EndsAt;

    /// <summary>
    /// Only the divisor has a minimum; with zero or fewer seconds, IsOver is true at once.
    /// </summary>
    public void Start(float seconds)
    {
        (m_Seconds, m_EndsAt) = (Math.Max(seconds, 0.01f), Stage.Current.Time.Real + seconds);
        Update();
    }

    public void Update()
    {
        var left = (float)Math.Max(0, m_EndsAt - Stage.Current.Time.Real);
        m_Fill.Fill = Math.Min(1, left / m_Seconds);
        // Rounds up, so 2.1 seconds show as 3, and 0 appears only at the end.
        m_Left.Text = ((int)MathF.Ceiling(left)).ToString(CultureInfo.InvariantCulture);
    }
}
