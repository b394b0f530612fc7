using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// A position counted from an edge or corner of the window, for windows of 16 : 9 (<paramref name="Near"/>) and of 21 : 9 (<paramref
/// name="Far"/>). Between these two it is interpolated.
/// </summary>
internal readonly record struct HudSpot(Vector2 Anchor, Vector2 Near, Vector2 Far)
{
    private const float WIDE_FROM = 1920, WIDE_OVER = 640;

    public static IReadOnlyDictionary<HudPlace, HudSpot> InLobby { get; } = new Dictionary<HudPlace, HudSpot>
    {
        [HudPlace.Wheel] = new(Anchors.Left, new(100, -102), new(140, -88)),
        [HudPlace.Bank] = new(Anchors.Left, new(96, 108), new(130, 106)),
        [HudPlace.Cart] = new(Anchors.Left, new(262, -72), new(500, -66)),
        [HudPlace.Tent] = new(Anchors.Left, new(258, 112), new(330, 90)),
        [HudPlace.Dog] = new(Anchors.Right, new(-92, -66), new(-356, -70)),
        [HudPlace.Notices] = new(Anchors.Right, new(-252, -86), new(-500, -50)),
        [HudPlace.Door] = new(Anchors.Right, new(-150, 108), new(-176, 104)),
        [HudPlace.Club] = Fixed(Anchors.Bottom, -382, 100),
        [HudPlace.Board] = Fixed(Anchors.Bottom, 0, 112),
        [HudPlace.Blackjack] = Fixed(Anchors.Bottom, 382, 100),
        [HudPlace.Friends] = Fixed(Anchors.TopRight, -156, -62),
        [HudPlace.League] = Fixed(Anchors.TopLeft, 604, -142),
        [HudPlace.FreeChips] = Fixed(Anchors.TopLeft, 372, -104),
        [HudPlace.FreeBoardMoney] = Fixed(Anchors.TopLeft, 708, -104),
    };

    public static IReadOnlyDictionary<HudPlace, HudSpot> AtTable { get; } = new Dictionary<HudPlace, HudSpot>
    {
        [HudPlace.Bank] = Fixed(Anchors.Left, 80, 244),
        [HudPlace.Notices] = Fixed(Anchors.Left, 80, 92),
        [HudPlace.Tent] = Fixed(Anchors.Left, 80, -64),
        [HudPlace.Dog] = Fixed(Anchors.Left, 80, -220),
        [HudPlace.Door] = Fixed(Anchors.Left, 80, -234),
        [HudPlace.Chat] = Fixed(Anchors.BottomLeft, 62, 66),
        [HudPlace.Emoticons] = Fixed(Anchors.BottomLeft, 158, 66),
        [HudPlace.Friends] = Fixed(Anchors.BottomLeft, 254, 66),
        [HudPlace.Club] = Fixed(Anchors.BottomLeft, 350, 66),
        [HudPlace.Cart] = Fixed(Anchors.BottomLeft, 486, 38),
    };

    private static HudSpot Fixed(Vector2 anchor, float x, float y) => new(anchor, new(x, y), new(x, y));

    public Vector2 In(float width) => Vector2.Lerp(Near, Far, Math.Clamp((width - WIDE_FROM) / WIDE_OVER, 0, 1));
}
