using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A slice of a prize wheel. The slice is drawn at the top of the disc, and then rotated to its position. Nodes that are added to it lie on
/// the slice.
/// </summary>
public class PrizeSlice((Colour Inner, Colour Outer) paint) : Node
{
    private const int STEPS = 24;
    private const float RADIUS = 372;
    private const float DIM = 0.55f, DIM_SECONDS = 0.2f;

    private static readonly Colour m_Night = "#2A1A3A";
    private static readonly ushort[] m_Triangles = [.. Enumerable.Range(1, STEPS).SelectMany(static i => (ushort[])[0, (ushort)i, (ushort)(i + 1)])];

    private readonly Vertex[] m_Corners = new Vertex[STEPS + 2];
    private Image? m_Glow;
    private float m_Angle;

    /// <summary>A copy of the slice without its content, for a wheel that turns too fast to be read.</summary>
    public PrizeSlice Bare => new(paint);

    /// <param name="number">The position of the slice on the wheel, counted clockwise from 0.</param>
    /// <param name="angle">The slice's width in degrees.</param>
    public void Lay(int number, float angle)
    {
        (m_Angle, Rotation) = (angle, -number * angle);
        Paint(1);
    }

    /// <summary>Lights the slice, since it has won.</summary>
    public virtual void Win() => Insert(0, m_Glow = new Image("fx/glow", 420) { Y = 250, Light = true, Tint = "#FFF0B080" });

    /// <summary>Darkens the slice because another slice has won.</summary>
    /// <param name="after">Seconds until the slice begins to get darker.</param>
    public void Dim(float after) => Tween.Between(1f, DIM, DIM_SECONDS, Paint, Ease.Linear).Delay(after).Of(this);

    /// <summary>Lets a dark slice become bright.</summary>
    public void Brighten(float seconds)
    {
        Tween.Kill(this);
        Paint(DIM);
        Tween.Between(DIM, 1, seconds, Paint, Ease.InOutQuint).Of(this);
    }

    public void Light()
    {
        Tween.Kill(this);
        m_Glow?.Destroy();
        m_Glow = null;
        Paint(1);
    }

    protected override void Draw(Painter painter) => painter.DrawMesh(null, m_Corners, m_Triangles);

    private void Paint(float light)
    {
        foreach (var thing in Children) thing.Alpha = light;
        m_Corners[0] = new Vertex(default, default, Colour.Mix(m_Night, paint.Inner, light));
        var outer = Colour.Mix(m_Night, paint.Outer, light);
        for (var i = 0; i <= STEPS; i++)
        {
            var (sin, cos) = MathF.SinCos((i / (float)STEPS - 0.5f) * m_Angle * MathF.PI / 180);
            m_Corners[i + 1] = new Vertex(RADIUS * new Vector2(sin, cos), default, outer);
        }
    }
}
