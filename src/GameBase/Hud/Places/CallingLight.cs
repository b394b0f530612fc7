using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>A warm, pulsing light behind a button that is worth a visit.</summary>
public sealed class CallingLight : Node
{
    private const float BREATH_SECONDS = 2;

    private static readonly Colour m_Warm = "#FFC05A";

    private readonly Picture m_Glow = Stage.Current.Host.Pictures["fx/glow"];

    public CallingLight(Vector2 size) => (Size, Active) = (size, false);

    protected override void Draw(Painter painter)
    {
        var breath = 0.5f - 0.5f * MathF.Cos((float)(Stage.Current.Time.Real % BREATH_SECONDS) / BREATH_SECONDS * MathF.Tau);
        painter.Light = true;
        painter.Draw(m_Glow, Box, m_Warm.Fade(0.35f + 0.55f * breath));
        painter.Light = false;
    }
}
