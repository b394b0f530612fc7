using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// Finds room for a call along the sides of the window, beside whatever is open: where nothing can be pressed, and as little as possible is hidden.
/// </summary>
internal static class RoomBeside
{
    private const float EDGE = 12, STEP = 40;

    /// <summary>A control under the call is worse than any amount of paper.</summary>
    private const float CONTROL = 100;

    /// <summary>Words and amounts are missed more than empty paper.</summary>
    private const float WORDS = 10;

    /// <summary>What takes nearly the whole width only keeps presses off what lies under it.</summary>
    private const float WIDEST = 0.8f;

    /// <param name="call">Keeps its size. Its own parts are in nobody's way.</param>
    /// <param name="home">The call's corner where it lies as long as nothing is open, from the lower left one of the window.</param>
    public static Vector2 For(Node call, Vector2 size, Vector2 home)
    {
        if (PopupManager.Instance.TopInSight is not { } open) return home;
        var canvas = Stage.Current.Screen.Canvas;
        // Beside what leaves the rest in the light, that can be pressed, too.
        var controls = BoxesOf((open.Dims > 0 ? open : Stage.Current.Root).Find<Node>()
            .Where(node => node.MeetsPointer && node.AnswersInput && node.Extent.X * node.WorldScale < WIDEST * canvas.X && !IsIn(call, node)));
        var papers = BoxesOf([.. open.Find<PopupPanel>(), .. open.Find<Mascot>()]);
        var words = BoxesOf(open.Find<Label>().Where(static label => label.IsActiveInTree));
        return Places(canvas, size).Prepend(home).MinBy(place => CostOf(place));

        float CostOf(Vector2 place)
        {
            var box = new Box(place - canvas / 2, size);
            return CONTROL * controls.Sum(other => Shared(box, other)) + WORDS * words.Sum(other => Shared(box, other))
                + papers.Sum(other => Shared(box, other))
                + Vector2.Distance(place, home);
        }
    }

    private static IEnumerable<Vector2> Places(Vector2 canvas, Vector2 size)
    {
        for (var y = EDGE; y + size.Y < canvas.Y; y += STEP)
            foreach (var x in (float[])[EDGE, canvas.X - size.X - EDGE]) yield return new Vector2(x, y);
    }

    private static Box[] BoxesOf(IEnumerable<Node> nodes) => [.. nodes.Select(static node => node.Box.In(node.World))];

    private static bool IsIn(Node whole, Node? part)
    {
        while (part is not null && part != whole) part = part.Parent;
        return part is not null;
    }

    /// <summary>The area that two boxes have in common.</summary>
    private static float Shared(Box one, Box other) =>
        Math.Max(0, Math.Min(one.Right, other.Right) - Math.Max(one.Left, other.Left)) * Math.Max(
            0, Math.Min(one.Top, other.Top) - Math.Max(one.Bottom, other.Bottom));
}
