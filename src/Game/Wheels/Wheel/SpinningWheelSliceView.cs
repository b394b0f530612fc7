using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>A slice about the top of the disc, as wide as it has to be, with its prize.</summary>
internal sealed class SpinningWheelSliceView : Node
{
    public const float RADIUS = 372;

    private const int STEPS = 24;
    private const float DIM = 0.55f, DIM_SECONDS = 0.2f;
    private const float GROW_SECONDS = 0.8f;

    private static readonly Colour m_Night = "#2A1A3A";

    private readonly Vertex[] m_Corners = new Vertex[STEPS + 2];
    private readonly ushort[] m_Triangles = new ushort[STEPS * 3];
    private readonly (Colour Inner, Colour Outer) m_Colours;
    private readonly float m_Angle;
    private readonly Image m_Glow = new("fx/glow", 420) { Active = false, Y = 250, Light = true, Tint = "#FFF0B080" };
    private readonly Node m_Prize = new();
    private readonly Label? m_Amount;
    private readonly long m_Worth;
    private long m_From;

    /// <param name="slice">What lies on it.</param>
    /// <param name="angle">Its width in degrees.</param>
    /// <param name="isGolden">Lies on a golden wheel.</param>
    /// <param name="isPlain">Without its prize, for a wheel too fast to be read.</param>
    public SpinningWheelSliceView(SpinningWheelSliceData slice, float angle, bool isGolden, bool isPlain = false)
    {
        var (isOdd, isCommon) = (slice.Index % 2 == 1, slice.WinType == SpinningWheelSliceData.NONE);
        m_Angle = angle;
        m_Colours = slice.WinType switch
        {
            SpinningWheelSliceData.ULTRA => ((Colour)"#FFD27A", (Colour)"#F2662B"),
            SpinningWheelSliceData.MEGA => ("#C9A0F0", "#7A48B0"),
            SpinningWheelSliceData.BIG => ("#9CCBF7", "#3A7CC4"),
            _ when isGolden => isOdd ? ("#FFFFFF", "#FFEBAE") : ("#FFE9A0", "#E0A030"),
            _ => isOdd ? ("#FFFFFF", "#FFEDC8") : ("#9BE3BC", "#2E9470"),
        };
        Rotation = -slice.Index * angle;
        Paint(1);
        if (isPlain) return;
        var reward = Reward.Preview(slice.Reward);
        m_Prize.Add(new Image(reward.Type.Icon) { Size = new Vector2(isCommon ? 78 : 92), Y = 282 });
        m_Worth = reward.Amount;
        m_Prize.Add(m_Amount = new Label("", isCommon && isOdd ? TextLook.DarkBold : TextLook.Title, 40) { Y = 212, MaxWidth = 120 });
        Write(m_Worth);
        Add(m_Glow);
        Add(m_Prize);
    }


    public void Win() => m_Glow.Active = true;

    /// <summary>Shows less than it is worth, until it grows.</summary>
    public void BeginAt(long less)
    {
        m_From = less;
        Write(less);
    }

    public void Grow() => Tween.Count(m_From, m_Worth, GROW_SECONDS, amount => Write(amount == m_Worth ? amount : Roughly(amount)), Ease.OutQuad).Of(m_Prize);

    /// <summary>Another one has won.</summary>
    public void Dim(float after) => Tween.Between(1f, DIM, DIM_SECONDS, Paint, Ease.Linear).Delay(after).Of(this);

    public void Light()
    {
        Tween.Kill(this);
        Paint(1);
        m_Glow.Active = false;
    }

    protected override void Draw(Painter painter) => painter.DrawMesh(null, m_Corners, m_Triangles);

    /// <summary>Two digits, which is all that can be read while it grows.</summary>
    private static long Roughly(long amount)
    {
        var step = 1L;
        while (amount / step >= 100) step *= 10;
        return amount - amount % step;
    }

    private void Write(long amount) => m_Amount?.Text = Amounts.ShortFormatNumber(amount, 1_000);

    private void Paint(float light)
    {
        var (inner, outer) = (Colour.Mix(m_Night, m_Colours.Inner, light), Colour.Mix(m_Night, m_Colours.Outer, light));
        m_Prize.Alpha = light;
        m_Corners[0] = new Vertex(default, default, inner);
        for (var i = 0; i <= STEPS; i++)
        {
            var (sin, cos) = MathF.SinCos((i / (float)STEPS - 0.5f) * m_Angle * MathF.PI / 180);
            m_Corners[i + 1] = new Vertex(RADIUS * new Vector2(sin, cos), default, outer);
        }
        for (var i = 0; i < STEPS; i++) (m_Triangles[3 * i], m_Triangles[3 * i + 1], m_Triangles[3 * i + 2]) = (0, (ushort)(i + 1), (ushort)(i + 2));
    }
}
