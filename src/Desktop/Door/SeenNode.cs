using System.Numerics;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Desktop.Door;

/// <summary>
/// A node as a player sees it. Its box is in canvas units; its text is the whole text, even if the node cuts it off or shows dots instead.
/// </summary>
internal sealed record SeenNode(Node Node, Box Box, bool IsSeen, bool IsEnabled, List<SeenNode> Children)
{
    private const float FAINTEST = 0.02f;

    public string? Text { get; } = Node switch
    {
        Label label => label.Shown,
        Button { Text.IsEmpty: false } button => button.Label.Shown,
        TextField field => field.Value,
        PokerCardView { IsFaceUp: true, Value: { } card } => PokerCardView.PictureOf(card),
        _ => null,
    };

    public static SeenNode Look(Stage stage) =>
        Look(stage.Root, new Box(-stage.Screen.Canvas / 2, stage.Screen.Canvas), isSeen: true, isEnabled: true, alpha: 1);

    private static SeenNode Look(Node node, in Box window, bool isSeen, bool isEnabled, float alpha)
    {
        var box = node.Box.In(node.World);
        alpha *= node.Alpha;
        isSeen &= node.Active && alpha > FAINTEST;
        isEnabled &= node.Interactable && node is not Pressable { IsReady: false };
        var inner = node.Clips ? Cut(window, box) : window;
        var children = new List<SeenNode>();
        foreach (var child in node.Children) children.Add(Look(child, inner, isSeen, isEnabled, alpha));
        var isInside = Cut(window, box) is { Width: > 0, Height: > 0 };
        return new SeenNode(node, box, isSeen && isInside || children.Exists(static child => child.IsSeen), isEnabled, children);
    }

    /// <summary>Returns this node and all nodes below it that a player can see, from back to front.</summary>
    public IEnumerable<SeenNode> Seen()
    {
        if (!IsSeen) yield break;
        yield return this;
        foreach (var child in Children)
            foreach (var below in child.Seen()) yield return below;
    }

    public JsonObject Print(bool all)
    {
        var printed = new JsonObject
        {
            ["name"] = Node.Name,
            ["type"] = Node.GetType().Name,
            ["x"] = Round(Box.Centre.X),
            ["y"] = Round(Box.Centre.Y),
            ["width"] = Round(Box.Width),
            ["height"] = Round(Box.Height),
            ["enabled"] = IsEnabled,
        };
        if (Text is not null) printed["text"] = Text;
        if (Node is Label { IsCut: true }) printed["cut"] = true;
        if (Node.MeetsPointer) printed["pointer"] = true;
        if (all) printed["visible"] = IsSeen;
        var children = new JsonArray();
        foreach (var child in Children)
            if (all || child.IsSeen) children.Add(child.Print(all));
        if (children.Count > 0) printed["children"] = children;
        return printed;
    }

    private static double Round(float value) => Math.Round(value, 1);

    private static Box Cut(in Box one, in Box other)
    {
        var corner = Vector2.Max(one.Corner, other.Corner);
        return new Box(corner, Vector2.Min(one.Corner + one.Size, other.Corner + other.Size) - corner);
    }
}
