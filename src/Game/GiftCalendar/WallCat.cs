using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.GiftCalendar;

/// <summary>
/// A cat that comes from behind the town hall now and then, walks along the wall, sits there for a while, and goes home. The node's
/// position is the wall's edge.
/// </summary>
internal sealed class WallCat : Node
{
    private const double ROUND = 45;
    private const float WALK_SECONDS = 10, SITTING_SECONDS = 11, STEPS = 14;
    private const float HOME = 670, SEAT = 122;

    private static readonly Vector2 m_Tail = new(-33, 42), m_SittingTail = new(-12, 12);
    private static readonly Colour m_Far = "#C8B4C8";

    private readonly Picture m_Cat =
        PictureOf("cat"), m_Sitting = PictureOf("cat_sitting"), m_Leg = PictureOf("cat_leg"), m_TailPicture = PictureOf("cat_tail");

    protected override void Draw(Painter painter)
    {
        // The clock decides where the cat is, so that it continues smoothly when the lane is built again.
        var time = (float)(Stage.Current.Time.Real % ROUND);
        var goesHome = time > WALK_SECONDS + SITTING_SECONDS;
        var way = (goesHome ? 2 * WALK_SECONDS + SITTING_SECONDS - time : time) / WALK_SECONDS;
        if (way < 0) return;
        var space = Matrix3x2.CreateScale(goesHome ? 1 : -1, 1) * Matrix3x2.CreateTranslation(float.Lerp(HOME, SEAT, Math.Min(way, 1)), 0) * World;
        if (way < 1) DrawWalking(painter, space, MathF.Sin(way * STEPS * MathF.Tau));
        else DrawSitting(painter, space, MathF.Sin(time * 2));
        painter.Transform = World;
    }

    private void DrawWalking(Painter painter, in Matrix3x2 space, float swing)
    {
        Put(painter, m_TailPicture, m_Tail, 0.12f * swing, space, Colour.White);
        Put(painter, m_Leg, new(24, 25), -0.36f * swing, space, m_Far);
        Put(painter, m_Leg, new(-18, 25), 0.36f * swing, space, m_Far);
        Put(painter, m_Cat, new(6, 46 + MathF.Abs(swing)), 0, space, Colour.White);
        Put(painter, m_Leg, new(18, 25), 0.36f * swing, space, Colour.White);
        Put(painter, m_Leg, new(-24, 25), -0.36f * swing, space, Colour.White);
    }

    private void DrawSitting(Painter painter, in Matrix3x2 space, float swing)
    {
        Put(painter, m_TailPicture, m_SittingTail, 0.5f + 0.2f * swing, space, Colour.White);
        Put(painter, m_Sitting, new(0, 40), 0, space, Colour.White);
    }

    private static void Put(Painter painter, Picture picture, Vector2 middle, float turn, in Matrix3x2 space, Colour tint)
    {
        painter.Transform = Matrix3x2.CreateRotation(turn) * Matrix3x2.CreateTranslation(middle) * space;
        painter.Draw(picture, new Box(-picture.Size / 2, picture.Size), tint);
    }

    private static Picture PictureOf(string name) => Stage.Current.Host.Pictures["calendar/" + name];
}
