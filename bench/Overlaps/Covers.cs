using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Overlaps;

/// <summary>
/// Looks in each frame for texts and buttons under something else that isn't a part of them. Windows may cover what is outside of them, and
/// nobody reads what a shade darkens.
/// </summary>
internal sealed class Covers
{
    private const float FAINTEST = 0.5f, DARK = 0.3f;

    /// <summary>The beginnings of the names of drawings through which the player sees what is below.</summary>
    private static readonly string[] m_Open = ["cups/wheel_ring", "lobby/card_dusk", "wheel/ring", "wheel/shade"];

    /// <summary>Frames after which a cover is listed. Rewards and figures may fly past.</summary>
    private const int MOMENT = 40;

    private readonly Dictionary<(string Window, string Under, string Over), int> m_Frames = [];
    private readonly List<(Node Node, Box Box)> m_Drawn = [];
    private readonly HashSet<string> m_Windows = [];
    private int m_Turn;

    public void Look(Stage stage, string window)
    {
        m_Windows.Add(window);
        m_Drawn.Clear();
        var layers = new PriorityQueue<(Node Node, Layer Layer, float Alpha), (float, int)>();
        Draw(stage.Root, default, 1, layers);
        while (layers.TryDequeue(out var next, out _)) Draw(next.Node, next.Layer, next.Alpha, layers);
        var shade = m_Drawn.FindLastIndex(one => one.Node is Blocker { Dims: > DARK } or Shade && one.Box.Width >= stage.Screen.Canvas.X);
        foreach (var pair in Pairs(Math.Max(0, shade)).Distinct())
            m_Frames[(window, pair.Under, pair.Over)] = m_Frames.GetValueOrDefault((window, pair.Under, pair.Over)) + 1;
    }

    /// <summary>Prints what was covered for longer than a moment. Returns how much that is.</summary>
    public int Print()
    {
        var found = m_Frames.Where(static one => one.Value >= MOMENT).OrderBy(static one => one.Key.Window).ThenByDescending(static one => one.Value).ToArray();
        foreach (var ((window, under, over), frames) in found) Console.WriteLine($"{window}: {over} covers {under} for {frames / 60f:f1} s");
        Console.WriteLine($"{m_Windows.Count} windows opened; {found.Length} covered texts and buttons");
        return found.Length;
    }

    public static bool IsIn(Node? node, Node above)
    {
        while (node is not null && node != above) node = node.Parent;
        return node is not null;
    }

    private IEnumerable<(string Under, string Over)> Pairs(int first)
    {
        for (var i = first; i < m_Drawn.Count; i++)
        {
            var (under, place) = m_Drawn[i];
            if (under is not (Pressable or Label { Shown.Length: > 0 })) continue;
            var whole = Whole(under);
            for (var j = i + 1; j < m_Drawn.Count; j++)
            {
                var (over, box) = m_Drawn[j];
                if (IsSolid(over) && box.Contains(place.Centre) && over.Box.Contains(over.ToLocal(place.Centre)) && !IsIn(over, whole)
                    && (WindowOf(over) is not { } window || IsIn(under, window)))
                {
                    yield return (Describe(under), Describe(over));
                    break;
                }
            }
        }
    }

    private static bool IsSolid(Node node) => node switch
    {
        Label label => label.Shown.Length > 0,
        Image image => image is { Light: false, Visible: true, Tint.A: > 127 } && !m_Open.Any(open => image.Picture?.Name.StartsWith(open, StringComparison.Ordinal) == true),
        _ => node is Frame,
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
    private void Draw(Node node, Layer layer, float alpha, PriorityQueue<(Node, Layer, float), (float, int)> layers)
    {
        alpha *= node.Alpha;
        if (alpha < FAINTEST || !node.IsInSight) return;
        m_Drawn.Add((node, node.Box.In(node.World)));
        foreach (var child in node.Children)
        {
            if (!child.Active) continue;
            if (child.Layer is { } own && own != layer) layers.Enqueue((child, own, alpha), (own.Height, m_Turn++));
            else Draw(child, layer, alpha, layers);
        }
    }
}
