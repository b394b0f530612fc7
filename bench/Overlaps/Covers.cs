using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Overlaps;

/// <summary>
/// Looks in each frame for texts and buttons that are cut off, outside the game's window, or under something else that isn't a part of them.
/// Windows may cover what is outside of them, and nobody reads what a shade darkens.
/// </summary>
internal sealed class Covers
{
    private const float FAINTEST = 0.5f, DARK = 0.3f;

    /// <summary>The beginnings of the names of drawings through which the player sees what is below.</summary>
    private static readonly string[] m_Open = ["cups/wheel_ring", "lobby/card_dusk", "wheel/ring", "wheel/shade"];

    /// <summary>Frames after which a fault is listed. Rewards and figures may fly past.</summary>
    private const int MOMENT = 40;

    private readonly Dictionary<string, int> m_Frames = [];
    private readonly List<(Node Node, Box Box)> m_Drawn = [];
    private int m_Turn;

    /// <summary>How many faults have been printed.</summary>
    public int Found { get; private set; }

    public void Look(Stage stage)
    {
        m_Drawn.Clear();
        var layers = new PriorityQueue<(Node Node, Layer Layer, float Alpha), (float, int)>();
        Draw(stage.Root, default, 1, null, layers);
        while (layers.TryDequeue(out var next, out _)) Draw(next.Node, next.Layer, next.Alpha, null, layers);
        var shade = m_Drawn.FindLastIndex(one => one.Node is Blocker { Dims: > DARK } or Shade && one.Box.Width >= stage.Screen.Canvas.X);
        var screen = stage.Root.Box.In(stage.Root.World);
        foreach (var fault in Faults(Math.Max(0, shade), screen).Distinct())
            m_Frames[fault] = m_Frames.GetValueOrDefault(fault) + 1;
    }

    /// <summary>Prints what couldn't be read or pressed for longer than a moment since the last call.</summary>
    public void Print(string window)
    {
        foreach (var (fault, frames) in m_Frames.Where(static one => one.Value >= MOMENT).OrderByDescending(static one => one.Value))
        {
            Console.WriteLine($"{window}: {fault} for {frames / 60f:f1} s");
            Found++;
        }
        m_Frames.Clear();
    }

    public static bool IsIn(Node? node, Node above)
    {
        while (node is not null && node != above) node = node.Parent;
        return node is not null;
    }

    /// <param name="first">The first node over the last shade.</param>
    private IEnumerable<string> Faults(int first, Box screen)
    {
        for (var i = first; i < m_Drawn.Count; i++)
        {
            var (under, place) = m_Drawn[i];
            if (under is not (Pressable or Label { Shown.Length: > 0 })) continue;
            if (!screen.Contains(place.Centre)) yield return $"{Describe(under)} is outside the window";
            if (under is Label { IsCut: true }) yield return $"{Describe(under)} is cut off";
            var whole = Whole(under);
            var points = Points(under);
            for (var j = i + 1; j < m_Drawn.Count; j++)
            {
                var (over, box) = m_Drawn[j];
                // Texts don't catch presses.
                if (IsSolid(over) && !(under is Pressable && over is Label) && points.Any(point => box.Contains(point) && Seen(over).Contains(over.ToLocal(point)))
                    && (under is Label && over is Label || !IsIn(over, whole)) && (WindowOf(over) is not { } window || IsIn(under, window)))
                {
                    yield return $"{Describe(over)} covers {Describe(under)}";
                    break;
                }
            }
        }
    }

    /// <summary>Returns the points that have to be free: the middle, and almost the ends of a text.</summary>
    private static Vector2[] Points(Node node)
    {
        var seen = Seen(node);
        float[] parts = node is Label ? [0.5f, 0.1f, 0.9f] : [0.5f];
        return Array.ConvertAll(parts, part => node.ToWorld(seen.Corner + seen.Size * new Vector2(part, 0.5f)));
    }

    /// <summary>Returns the part of a node's box that is filled. A text is often smaller than its box.</summary>
    private static Box Seen(Node node)
    {
        if (node is not Label label) return node.Box;
        var size = Vector2.Min(label.PreferredSize, label.Box.Size);
        return new Box(label.Box.Corner + (label.Box.Size - size) * label.Align, size);
    }

    private static bool IsSolid(Node node) => node switch
    {
        Label label => label.Shown.Length > 0,
        Image image => image is { Light: false, Visible: true, Tint.A: > 127 } && !m_Open.Any(open => image.Picture?.Name.StartsWith(open, StringComparison.Ordinal) == true),
        _ => node is Frame or Button,
    };

    /// <summary>Returns the control or sign that a text belongs to, whose other parts may lie over it.</summary>
    private static Node Whole(Node node)
    {
        for (var above = node; above is not null; above = above.Parent)
            if (above is Pressable or Frame) return above;
        return node.Parent ?? node;
    }

    /// <summary>Returns the popup or the tray of tiles that contains a node. Null if there is none.</summary>
    private static Node? WindowOf(Node? node)
    {
        while (node is not (null or BasePopup or PlaceTiles)) node = node.Parent;
        return node;
    }

    private static string Describe(Node node)
    {
        var holder = node.Parent;
        while (holder is not null && (holder.GetType() == typeof(Node) || holder is Frame)) holder = holder.Parent;
        var name = node is Label label ? $"\"{label.Shown}\"" : (node as Image)?.Picture?.Name ?? node.Name;
        return node is Pressable ? name : $"{name} of {holder?.Name}";
    }

    /// <summary>Lists the visible nodes of a branch from back to front, in the order in which the game draws them.</summary>
    /// <param name="cut">The part of the screen where the branch is visible, for example in a list. Null for all of it.</param>
    private void Draw(Node node, Layer layer, float alpha, Box? cut, PriorityQueue<(Node, Layer, float), (float, int)> layers)
    {
        alpha *= node.Alpha;
        if (alpha < FAINTEST || !node.IsInSight) return;
        var place = node.Box.In(node.World);
        if (cut?.Contains(place.Centre) != false) m_Drawn.Add((node, place));
        if (node.Clips) cut = place;
        foreach (var child in node.Children)
        {
            if (!child.Active) continue;
            if (child.Layer is { } own && own != layer) layers.Enqueue((child, own, alpha), (own.Height, m_Turn++));
            else Draw(child, layer, alpha, cut, layers);
        }
    }
}
