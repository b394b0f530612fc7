using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>
/// Darkens everything except for one rounded place with a soft edge, which glides from one part of the table to the next, sometimes a second
/// one, and a few smaller places.
/// </summary>
internal sealed class Light : Node, IPress, IUpdate
{
    private const int PARTS = 72, MOST_PLACES = 10;
    private const float SOFT = 26, FAR = 3_200;
    private const float GLIDE_SECONDS = 0.35f, CLOSE_SECONDS = 0.25f;

    private static readonly Colour m_Night = new Colour(11, 21, 38).Fade(0.72f), m_Rim = "#FFE08A";

    private Box m_From, m_To;
    private float m_Progress = 1, m_Seconds = CLOSE_SECONDS;

    public Light()
    {
        Stretch = 0;
        MeetsPointer = true;
    }

    /// <summary>Whether no place is lit.</summary>
    public bool IsDark { get; private set; } = true;

    /// <summary>Another place to which the lesson points at the same time. Null for none.</summary>
    public Box? Second { get; set; }

    /// <summary>Smaller places that also stay bright, although the lesson doesn't point to them.</summary>
    public List<Box> Free { get; } = [];

    /// <summary>Whether the player can press what is lit.</summary>
    public bool LetsThrough { get; set; }

    /// <summary>The words that belong to the lit place. The second press of a double click doesn't count if they have changed.</summary>
    public object? Meaning { get; set; }

    /// <summary>Called for each press that isn't let through, with true if the player has pressed what is lit.</summary>
    public Action<bool>? Pressed { get; init; }

    private Box Lit
    {
        get
        {
            var part = m_Progress * m_Progress * (3 - 2 * m_Progress);
            return new Box(Vector2.Lerp(m_From.Corner, m_To.Corner, part), Vector2.Lerp(m_From.Size, m_To.Size, part));
        }
    }

    /// <summary>Lights another place, or none if null. The light closes in on the first place from the edges of the window.</summary>
    public void Turn(Box? place)
    {
        var before = IsDark ? Box : Lit;
        m_Seconds = IsDark ? CLOSE_SECONDS : GLIDE_SECONDS;
        IsDark = place is null;
        (m_From, m_To, m_Progress) = (before, place ?? default, 0);
    }

    /// <summary>Moves the light with its target, such as a button that is still sliding in.</summary>
    public void MoveTo(Box place) => m_To = place;

    public void Update()
    {
        if (m_Progress >= 1) return;
        Stage.Current.KeepFullFrameRate();
        m_Progress = Math.Min(1, m_Progress + Stage.Current.Time.Delta / m_Seconds);
    }

    public override bool Covers(Vector2 local) => !LetsThrough || IsDark || !m_To.Contains(local);

    void IPress.Click(in PointerEvent at) => Pressed?.Invoke(!IsDark && m_To.Contains(ToLocal(at.Place)));

    protected override void Draw(Painter painter)
    {
        Span<Box> places = stackalloc Box[MOST_PLACES];
        var (lit, count) = (Lit, 0);
        if (!IsDark) places[count++] = lit;
        if (Second is { } second) places[count++] = second;
        foreach (var free in Free)
            if (count < MOST_PLACES && (IsDark || !Meet(free, lit))) places[count++] = free;
        if (count == 0) painter.Fill(Box, m_Night, m_Night);
        else Darken(painter, Box, places[..count]);
        if (!IsDark) Ring(painter, lit, 0, 5, m_Rim, m_Rim);
        if (Second is { } other) Ring(painter, other, 0, 5, m_Rim, m_Rim);
    }

    /// <summary>
    /// Darkens the window around the places. The window is first divided into parts with one place each, so that no spot is darkened twice.
    /// Places that can't be separated share a part.
    /// </summary>
    private static void Darken(Painter painter, in Box window, Span<Box> places)
    {
        var (gap, cut, before, isUpright) = (0f, 0f, 0, false);
        foreach (var upright in (ReadOnlySpan<bool>)[false, true])
        {
            Sort(places, upright);
            var end = End(places[0], upright);
            for (var i = 1; i < places.Length; i++)
            {
                var start = Start(places[i], upright);
                if (start - end > gap) (gap, cut, before, isUpright) = (start - end, (start + end) / 2, i, upright);
                end = Math.Max(end, End(places[i], upright));
            }
        }
        if (before > 0)
        {
            Sort(places, isUpright);
            Darken(
                painter,
                isUpright
                    ? new Box(window.Corner, new(window.Width, cut - window.Bottom))
                    : new Box(window.Corner, new(cut - window.Left, window.Height)),
                places[..before]);
            Darken(
                painter,
                isUpright
                    ? new Box(window.Left, cut, window.Width, window.Top - cut)
                    : new Box(cut, window.Bottom, window.Right - cut, window.Height),
                places[before..]);
            return;
        }
        // There is one place, or several without a gap between them. They share one light.
        var (least, most) = (places[0].Corner, places[0].Corner + places[0].Size);
        foreach (var place in places) (least, most) = (Vector2.Min(least, place.Corner), Vector2.Max(most, place.Corner + place.Size));
        var all = new Box(least, most - least);
        painter.PushClip(window);
        Ring(painter, all, 0, SOFT, m_Night.Fade(0), m_Night);
        Ring(painter, all, SOFT, FAR, m_Night, m_Night);
        painter.PopClip();
    }

    private static void Sort(Span<Box> places, bool upright)
    {
        if (upright) places.Sort(static (one, other) => one.Bottom.CompareTo(other.Bottom));
        else places.Sort(static (one, other) => one.Left.CompareTo(other.Left));
    }

    private static float Start(in Box place, bool upright) => upright ? place.Bottom : place.Left;
    private static float End(in Box place, bool upright) => upright ? place.Top : place.Right;
    internal static bool Meet(in Box one, in Box other) => one.Left < other.Right && other.Left < one.Right && one.Bottom < other.Top && other.Bottom < one.Top;

    private static void Ring(Painter painter, Box lit, float from, float to, Colour inner, Colour outer)
    {
        Span<Vertex> corners = stackalloc Vertex[2 * PARTS + 2];
        Span<ushort> indices = stackalloc ushort[6 * PARTS];
        for (var i = 0; i <= PARTS; i++)
        {
            var (sin, cos) = MathF.SinCos(i % PARTS * MathF.Tau / PARTS);
            // A box with round corners, pushed outwards.
            var edge = lit.Centre + new Vector2(Rounded(cos), Rounded(sin)) * lit.Size / 2;
            var way = Vector2.Normalize(new Vector2(cos, sin));
            (corners[2 * i], corners[2 * i + 1]) = (new Vertex(edge + way * from, default, inner), new Vertex(edge + way * to, default, outer));
            if (i == PARTS) break;
            var n = (ushort)(2 * i);
            ReadOnlySpan<ushort> two = [n, (ushort)(n + 1), (ushort)(n + 2), (ushort)(n + 2), (ushort)(n + 1), (ushort)(n + 3)];
            two.CopyTo(indices[(6 * i)..]);
        }
        painter.DrawMesh(null, corners, indices);
    }

    private static float Rounded(float part) => MathF.Sign(part) * MathF.Pow(MathF.Abs(part), 0.36f);
}
