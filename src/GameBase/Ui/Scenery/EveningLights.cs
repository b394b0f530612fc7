using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Ui;

/// <summary>Flickering lamps and windows, and twinkling stars, drawn over the picture of the village.</summary>
public sealed class EveningLights : Node
{
    /// <summary>A lamp or a star. X and Y are counted from the upper left corner of the picture of the village.</summary>
    private readonly record struct Glow(float X, float Y, float Size, float Pace, float Strength);

    private static readonly Colour m_Warm = "#FFC97A";
    private static readonly Colour m_Cold = "#FFF6E0";

    private static readonly Glow[] m_Lamps =
    [
        new(584, 642, 190, 1.7f, 0.34f), new(602, 606, 120, 2.3f, 0.28f), new(1382, 606, 120, 1.9f, 0.28f), new(1419, 658, 200, 1.4f, 0.34f),
        new(266, 512, 90, 0.9f, 0.22f), new(330, 490, 90, 1.1f, 0.22f), new(1500, 440, 90, 0.8f, 0.22f), new(1700, 470, 100, 1, 0.22f),
    ];

    private static readonly Glow[] m_Stars =
    [
        new(1275, 65, 26, 1.3f, 0.9f), new(1628, 176, 30, 0.9f, 0.9f), new(372, 222, 26, 1.1f, 0.9f), new(592, 80, 30, 0.7f, 0.9f),
        new(1104, 224, 24, 1.5f, 0.9f), new(419, 46, 30, 1.2f, 0.9f), new(1515, 166, 28, 0.8f, 0.9f), new(326, 195, 26, 1.6f, 0.9f),
    ];

    private readonly Picture m_Dot = Stage.Current.Host.Pictures["fx/glow"];

    protected override void Draw(Painter painter)
    {
        var time = (float)(Stage.Current.Time.Real % 3600);
        painter.Light = true;
        Draw(painter, m_Lamps, m_Warm, time, restless: 0.3f);
        Draw(painter, m_Stars, m_Cold, time, restless: 1);
        painter.Light = false;
    }

    /// <summary>
    /// Draws the lights at their positions in the picture of the village. That picture is scaled to cover its box, so the positions are
    /// scaled in the same way.
    /// </summary>
    private void Draw(Painter painter, ReadOnlySpan<Glow> glows, Colour colour, float time, float restless)
    {
        var scale = Math.Max(Box.Width / Screen.Design.X, Box.Height / Screen.Design.Y);
        for (var i = 0; i < glows.Length; i++)
        {
            var glow = glows[i];
            // The sum of two waves whose rhythms don't match looks like a flame in the wind.
            var wave = 0.5f + 0.3f * MathF.Sin(time * glow.Pace + i * 2.1f) + 0.2f * MathF.Sin(time * glow.Pace * 2.7f + i);
            var size = new Vector2(glow.Size * scale);
            var at = Box.Centre + new Vector2(glow.X - Screen.Design.X / 2, Screen.Design.Y / 2 - glow.Y) * scale;
            painter.Draw(m_Dot, new Box(at - size / 2, size), colour.Fade(glow.Strength * (1 - restless + restless * wave)));
        }
    }
}
