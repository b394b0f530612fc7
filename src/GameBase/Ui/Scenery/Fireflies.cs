using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Ui;

/// <summary>Small lights that drift across the lower half of their box and glow now and then.</summary>
public sealed class Fireflies : Node
{
    private readonly record struct Fly(Vector2 Home, Vector2 Reach, Vector2 Pace, float Phase, float Size);

    private const int COUNT = 18;
    private const float SMALLEST = 26, SIZES = 30;

    private static readonly Colour m_Light = "#FFE9A8";
    private static readonly Fly[] m_Flies = MakeFlies();

    private readonly Picture m_Dot = Stage.Current.Host.Pictures["fx/glow"];

    /// <summary>The colours of the fireflies, from the smallest to the largest ones.</summary>
    public IReadOnlyList<Colour> Lights { get; set; } = [m_Light];

    protected override void Draw(Painter painter)
    {
        // Positions depend only on the time, so that the fireflies don't jump when one scene replaces another.
        var time = (float)(Stage.Current.Time.Real % 3600);
        painter.Light = true;
        foreach (var fly in m_Flies)
        {
            var glow = MathF.Sin(time * fly.Pace.X * 2.3f + fly.Phase * 3);
            if (glow <= 0) continue;
            var turn = time * fly.Pace + new Vector2(fly.Phase, fly.Phase * 2);
            var at = Box.Corner + Box.Size * fly.Home + fly.Reach * new Vector2(MathF.Sin(turn.X), MathF.Sin(turn.Y));
            painter.Draw(m_Dot, new Box(at - new Vector2(fly.Size / 2), new Vector2(fly.Size)), LightOf(fly).Fade(glow * 0.9f));
        }
        painter.Light = false;
    }

    private Colour LightOf(in Fly fly) => Lights[(int)((fly.Size - SMALLEST) / SIZES * Lights.Count)];

    private static Fly[] MakeFlies()
    {
        var random = new Random(7);
        var flies = new Fly[COUNT];
        for (var i = 0; i < COUNT; i++)
        {
            flies[i] = new Fly(
                new Vector2((i + random.NextSingle()) / COUNT, 0.06f + 0.4f * random.NextSingle()),
                new Vector2(40 + 60 * random.NextSingle(), 16 + 30 * random.NextSingle()),
                new Vector2(0.25f + 0.3f * random.NextSingle(), 0.3f + 0.4f * random.NextSingle()),
                random.NextSingle() * MathF.Tau,
                SMALLEST + SIZES * random.NextSingle());
        }
        return flies;
    }
}
