using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>Finds the place for a balloon: beside what is lit, where it hides the least of the open cards.</summary>
/// <param name="window">The window, in which the balloon must stay together with the head on it.</param>
/// <param name="speech">The size of the balloon.</param>
/// <param name="sign">A sign that lies over the balloon and its arrow, so both stay away from it. Null for none.</param>
internal readonly struct SpeechPlace(Box window, Vector2 speech, Box lit, IReadOnlyList<Box> cards, Box? sign)
{
    /// <summary>The distance between the balloon and what is lit. The arrow fits into it.</summary>
    public const float GAP = 92;

    private const float EDGE = 24, STEP = 32;

    /// <summary>
    /// The penalty for a place where the sign would cover part of the balloon or its arrow. It is higher than the area of all cards
    /// together.
    /// </summary>
    private const float UNDER_SIGN = 10_000_000;

    // Mr Halvestra's head sticks out of the balloon at the upper left corner.
    private const float HEAD = 130;
    private static readonly Vector2 m_Head = new(56, 50);

    /// <param name="free">What is lit, together with what must stay visible beside it.</param>
    /// <param name="wish">The side that is tried first. Null for the side towards the middle.</param>
    /// <returns>The middle of the balloon, and the direction from what is lit to the balloon.</returns>
    public (Vector2 At, Vector2 Way) Find(in Box free, Vector2? wish)
    {
        var side = wish ?? (Math.Abs(lit.Centre.X) > 240 ? new Vector2(-Math.Sign(lit.Centre.X), 0) : new Vector2(0, -Math.Sign(lit.Centre.Y)));
        var (least, found) = (float.MaxValue, (Vector2.Zero, side));
        foreach (var way in (ReadOnlySpan<Vector2>)[side, Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX])
        {
            var along = new Vector2(Math.Abs(way.Y), Math.Abs(way.X));
            // The balloon may only be shifted so far that the arrow still touches it.
            var most = (int)(Vector2.Dot(speech / 2, along) / STEP);
            var arrow = new Box(lit.Centre + way * (lit.Size / 2 + new Vector2(GAP / 2)) - new Vector2(GAP / 2), new Vector2(GAP));
            for (var step = 0; step <= 2 * most && least > 0; step++)
            {
                var shift = (step % 2 == 0 ? step / 2 : -(step + 1) / 2) * STEP;
                var at = InWindow(Beside(free, way, free == lit ? GAP : EDGE) + along * shift);
                var hidden = HiddenBy(at) + (IsUnderSign(arrow) ? UNDER_SIGN : 0);
                if (hidden >= least) continue;
                (least, found) = (hidden, (at, way));
            }
        }
        return found;
    }

    private Vector2 Beside(in Box free, Vector2 way, float gap) => free.Centre + way * (free.Size / 2 + speech / 2 + new Vector2(gap));

    private Vector2 InWindow(Vector2 at)
    {
        var (half, room) = (speech / 2, window.Size / 2 - new Vector2(EDGE));
        return Vector2.Clamp(at, half - room + m_Head * Vector2.UnitX, room - half - m_Head * Vector2.UnitY);
    }

    /// <summary>Returns how much of the cards and of what is lit the balloon would hide.</summary>
    private float HiddenBy(Vector2 at)
    {
        var words = new Box(at - speech / 2, speech);
        var head = new Box(new Vector2(words.Left, words.Top - HEAD) + new Vector2(-1, 1) * m_Head, new Vector2(HEAD));
        var area = Shared(words, lit) + Shared(head, lit) + (IsUnderSign(words) || IsUnderSign(head) ? UNDER_SIGN : 0);
        for (var i = 0; i < cards.Count; i++) area += Shared(words, cards[i]) + Shared(head, cards[i]);
        return area;
    }

    private bool IsUnderSign(in Box part) => sign is { } above && Light.Meet(part, above);

    private static float Shared(in Box one, in Box other) =>
        Math.Max(0, Math.Min(one.Right, other.Right) - Math.Max(one.Left, other.Left))
        * Math.Max(0, Math.Min(one.Top, other.Top) - Math.Max(one.Bottom, other.Bottom));
}
