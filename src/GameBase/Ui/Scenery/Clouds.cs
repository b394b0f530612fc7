using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Ui;

/// <summary>Clouds that drift above the hills of the village, the near ones faster.</summary>
public sealed class Clouds : Node
{
    /// <summary>A cloud's position in the picture of the village at time 0. The pace is in pixels of the picture per second.</summary>
    private readonly record struct Cloud(float X, float Y, float Scale, float Pace);

    private static readonly Cloud[] m_Clouds =
        [new(980, 322, 0.7f, 2.5f), new(150, 318, 0.85f, 3), new(1760, 320, 0.9f, 3.2f), new(560, 244, 1.1f, 4.5f), new(1460, 190, 1.3f, 6)];

    private readonly Picture m_Picture = Stage.Current.Host.Pictures["scenes/cloud"];

    public Colour Tint { get; set; } = Colour.White;

    protected override void Draw(Painter painter)
    {
        var scale = Math.Max(Box.Width / Screen.Design.X, Box.Height / Screen.Design.Y);
        foreach (var cloud in m_Clouds)
        {
            var size = m_Picture.Size * cloud.Scale;
            var way = Screen.Design.X + size.X;
            var x = (float)((cloud.X + size.X / 2 + Stage.Current.Time.Real * cloud.Pace) % way) - size.X / 2;
            var at = Box.Centre + new Vector2(x - Screen.Design.X / 2, Screen.Design.Y / 2 - cloud.Y) * scale;
            painter.Draw(m_Picture, new Box(at - size * scale / 2, size * scale), Tint);
        }
    }
}
