using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// Finds a place at the side of the window for an invitation while a popup is open. The invitation covers no buttons if possible, and
/// little text.
/// </summary>
internal static class InvitationSpace
{
    private const float EDGE = 12, STEP = 40;

    /// <summary>How much worse it is to cover a control than to cover an empty part of the popup.</summary>
    private const float CONTROL = 100;

    /// <summary>How much worse it is to cover text than to cover an empty part of the popup.</summary>
    private const float WORDS = 10;

    /// <summary>Share of the window's width. A wider node isn't a control: it only keeps presses away from what is behind it.</summary>
    private const float WIDEST = 0.8f;

    /// <param name="call">The invitation. Its own buttons don't count as covered.</param>
    /// <param name="home">
    /// Where the invitation is while no popup is open: the distance of its lower left corner from that of the window.
    /// </param>
    public static Vector2 For(Node call, Vector2 size, Vector2 home)
    {
        if (PopupManager.Instance.TopInSight is not { } open) return home;
        var canvas = Stage.Current.Screen.Canvas;
        var controls = ControlsIn(open);
        var papers = BoxesOf([.. open.Find<PopupPanel>(), .. open.Find<Mascot>()]);
        var words = BoxesOf(open.Find<Label>().Where(static label => label.IsActiveInTree));
        // A popup that leaves this place free, such as a banner over a table, doesn't move the invitation.
        if (!controls.Concat(papers).Concat(words).Any(part => Shared(At(home), part) > 0)) return home;
        // If the popup doesn't darken the rest of the window, the controls there can be pressed, too.
        if (open.Dims == 0) controls = ControlsIn(Stage.Current.Root);
        return Places(canvas, size).Prepend(home).MinBy(CostOf);

        Box At(Vector2 place) => new(place - canvas / 2, size);

        // The empty part of a list is free. What the list contains counts by itself.
        Box[] ControlsIn(Node whole) => BoxesOf(whole.Find<Node>()
            .Where(node => node is { MeetsPointer: true, AnswersInput: true } and not (ScrollView or ScrollBar { Shows: false })
                && node.Extent.X * node.WorldScale < WIDEST * canvas.X && !IsIn(call, node)));

        float CostOf(Vector2 place)
        {
            var box = At(place);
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

    /// <summary>Returns the area that two boxes have in common.</summary>
    private static float Shared(Box one, Box other) =>
        Math.Max(0, Math.Min(one.Right, other.Right) - Math.Max(one.Left, other.Left)) * Math.Max(
            0, Math.Min(one.Top, other.Top) - Math.Max(one.Bottom, other.Bottom));
}
