using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Cups;

/// <summary>A slice about the top of the disc, with its prize.</summary>
internal sealed class MerryWheelSlice : Node
{
    public const float RADIUS = 270;

    private const int STEPS = 20;
    private const float DIM = 0.5f;

    private static readonly Colour m_Night = "#2A1A3A";
    private static readonly (Colour In, Colour Out) m_Pale = ("#FFFFFF", "#FFE9BE");

    /// <summary>The first is for the largest prize.</summary>
    private static readonly (Colour In, Colour Out)[] m_Strong = [("#FFB46A", "#EE5E2C"), ("#CDA6F2", "#7443AE"), ("#9CCBF7", "#2F6FB8"), ("#8CD8AE", "#23805F")];

    private readonly Vertex[] m_Corners = new Vertex[STEPS + 2];
    private readonly ushort[] m_Triangles = new ushort[STEPS * 3];
    private readonly (Colour In, Colour Out) m_Paint;
    private readonly float m_Angle;
    private readonly Node m_Prize = new();

    /// <param name="rank">0 for the largest of those that are painted in colours, null for the others.</param>
    /// <param name="angle">Its width in degrees.</param>
    /// <param name="isPlain">Without its prize, for a wheel too fast to be read.</param>
    public MerryWheelSlice(long prize, int? rank, float angle, bool isPlain = false)
    {
        (Prize, m_Angle) = (prize, angle);
        m_Paint = rank is { } place ? m_Strong[Math.Min(place, m_Strong.Length - 1)] : m_Pale;
        Paint(1);
        if (isPlain) return;
        var isPale = rank is null;
        m_Prize.Add(new Label(Amounts.ShortFormatNumber(prize, 1_000), isPale ? TextLook.DarkBold : TextLook.Title, isPale ? 42 : 50) { Y = 196, MaxWidth = 140 });
        m_Prize.Add(new Image("icons/chips", 52) { Y = 134 });
        Add(m_Prize);
    }

    public long Prize { get; }

    public void Win() => Add(new Image("fx/glow", 300) { Y = 180, Light = true, Tint = "#FFF0B080" });

    /// <summary>Another one has won.</summary>
    public void Dim() => Tween.Between(1f, DIM, 0.2f, Paint, Ease.Linear).Of(this);

    protected override void Draw(Painter painter) => painter.DrawMesh(null, m_Corners, m_Triangles);

    private void Paint(float light)
    {
        m_Prize.Alpha = light;
        m_Corners[0] = new Vertex(default, default, Colour.Mix(m_Night, m_Paint.In, light));
        var outer = Colour.Mix(m_Night, m_Paint.Out, light);
        for (var i = 0; i <= STEPS; i++)
        {
            var (sin, cos) = MathF.SinCos((i / (float)STEPS - 0.5f) * m_Angle * MathF.PI / 180);
            m_Corners[i + 1] = new Vertex(RADIUS * new Vector2(sin, cos), default, outer);
        }
        for (var i = 0; i < STEPS; i++) (m_Triangles[3 * i], m_Triangles[3 * i + 1], m_Triangles[3 * i + 2]) = (0, (ushort)(i + 1), (ushort)(i + 2));
    }
}
