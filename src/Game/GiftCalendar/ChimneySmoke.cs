using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.GiftCalendar;

/// <summary>Smoke from the chimney of a house whose door the player has opened.</summary>
/// <param name="ahead">How far ahead the smoke is at the start, 0 to 1, so that no two chimneys look alike.</param>
internal sealed class ChimneySmoke(float ahead) : Node
{
    private const int PUFFS = 3;
    private const double SECONDS = 7;
    private const float RISE = 78, DRIFT = 20, DENSE = 0.75f;

    private readonly Picture m_Puff = Stage.Current.Host.Pictures["calendar/smoke"];

    protected override void Draw(Painter painter)
    {
        for (var i = 0; i < PUFFS; i++)
        {
            var way = (float)((Stage.Current.Time.Real / SECONDS + ahead + (double)i / PUFFS) % 1);
            var size = m_Puff.Size * float.Lerp(0.25f, 0.85f, way);
            painter.Draw(m_Puff, new Box(new Vector2(DRIFT * way * way, RISE * way) - size / 2, size), Colour.White.Fade(DENSE * MathF.Sin(way * MathF.PI)));
        }
    }
}
