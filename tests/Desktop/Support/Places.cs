using System.Numerics;
using Quillfern.Desktop.Door;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Desktop.Tests.Support;

/// <summary>Finds controls that can't be pressed because something covers them, and texts that are cut off or lie on each other.</summary>
internal static class Places
{
    private const float FAINT = 0.4f;

    private static readonly string[] m_Answers = ["FoldButton", "CallButton", "RaiseButton"];
    private static readonly Vector2[] m_Points = [new(0.5f), new(0.1f, 0.3f), new(0.1f, 0.7f), new(0.9f, 0.3f), new(0.9f, 0.7f)];

    /// <summary>Returns the buttons "Fold", "Call" and "Raise" that something covers.</summary>
    public static IEnumerable<string> Covered(Stage stage)
    {
        foreach (var answer in stage.Root.Find<Button>()
            .Where(static button => m_Answers.Contains(button.Name) && button is { IsActiveInTree: true, AnswersInput: true }))
            foreach (var point in m_Points)
                if (stage.At(answer.ToWorld(answer.Box.Corner + answer.Box.Size * point)) is { } met && met != answer)
                {
                    yield return $"{met.Name} lies on {answer.Name}";
                    break;
                }
    }

    /// <summary>Returns texts that lie on others, unless a picture or panel under the upper text covers the lower one.</summary>
    public static IEnumerable<string> Overlapping(Stage stage)
    {
        // The boxes of texts that are drawn in perspective don't say where these appear.
        var seen = SeenNode.Look(stage).Seen().Where(static one => !Leans(one.Node)).ToArray();
        for (var i = 0; i < seen.Length; i++)
        {
            if (seen[i].Node is not Label upper) continue;
            var letters = LettersOf(upper);
            for (var j = i - 1; j >= 0; j--)
            {
                if (seen[j].Node is Image or Frame or Shade or Button or Blocker && seen[j].Box.Contains(letters.Centre)) break;
                if (seen[j].Node is Label lower && Overlap(letters, LettersOf(lower))) yield return $"{upper.Shown} lies on {lower.Shown}";
            }
        }
    }

    /// <summary>Returns texts that the window cuts off, or that are wider than the sign or button around them.</summary>
    public static IEnumerable<string> Outside(Stage stage)
    {
        var window = new Box(-stage.Screen.Canvas / 2, stage.Screen.Canvas);
        foreach (var label in stage.Root.Find<Label>().Where(static label => label is { IsActiveInTree: true, Shown.Length: > 0 } && IsSeen(label)))
        {
            var words = In(label, WordsOf(label));
            // Tables that aren't on the screen are placed outside the window.
            if (words.Right < window.Left || words.Left > window.Right || words.Top < window.Bottom || words.Bottom > window.Top) continue;
            // A line of text is higher than its letters, so a part of it may be outside the window.
            var air = label.Type * 0.4f * label.WorldScale;
            if (words.Left < window.Left - 1 || words.Right > window.Right + 1 || words.Bottom < window.Bottom - air || words.Top > window.Top + air)
                yield return $"{label.Shown} is cut by the window";
            else if (HolderOf(label) is { } holder && In(holder, holder.Box) is var sign && (words.Left < sign.Left - 1 || words.Right > sign.Right + 1))
                yield return $"{label.Shown} is wider than what holds it";
        }
    }

    private static Box WordsOf(Label label) => new(label.Box.Corner + (label.Box.Size - label.PreferredSize) * label.Align, label.PreferredSize);

    /// <summary>Returns the part of the canvas that a label's letters cover. A line of text is higher than its letters.</summary>
    private static Box LettersOf(Label label)
    {
        var (words, air) = (WordsOf(label), new Vector2(0, label.Type * 0.3f));
        return In(label, new Box(words.Corner + air, words.Size - 2 * air));
    }

    private static bool Leans(Node? node) => node is not null && (node is Leaning || Leans(node.Parent));

    private static bool Overlap(in Box one, in Box other) =>
        Math.Min(one.Right, other.Right) - Math.Max(one.Left, other.Left) > 1 && Math.Min(one.Top, other.Top) - Math.Max(one.Bottom, other.Bottom) > 1;

    /// <summary>Returns the sign, button or speech balloon around a text. A balloon may reach beyond the panel that it belongs to.</summary>
    private static Node? HolderOf(Node label)
    {
        var holder = label.Parent;
        while (holder is not (null or Frame or Button or { Parent: BalloonPaper })) holder = holder.Parent;
        return holder;
    }

    /// <summary>Whether a node is visible. Nodes inside a scroll view or page don't count, since it may cut them off.</summary>
    private static bool IsSeen(Node node)
    {
        var alpha = 1f;
        for (var above = node; above is not null; above = above.Parent)
        {
            if (above.Clips) return false;
            alpha *= above.Alpha;
        }
        return alpha > FAINT;
    }

    /// <summary>Returns the part of the canvas that a node's box covers.</summary>
    private static Box In(Node node, Box box)
    {
        Vector2[] corners =
            [.. ((Vector2[])[Vector2.Zero, Vector2.UnitX, Vector2.UnitY, Vector2.One]).Select(corner => node.ToWorld(box.Corner + box.Size * corner))];
        var (least, most) = (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
        return new Box(least, most - least);
    }
}
