using System.Numerics;
using Quillfern.Engine.Gallery;

namespace Quillfern.Engine.Ui;

/// <summary>The toolkit for the gallery: each widget in each of its states.</summary>
public static class WidgetExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Buttons", Buttons, new ExhibitState("Ready", static _ => { }), new ExhibitState("Waiting", static node => Each<Button>(node, static button => button.IsWaiting = true)), new ExhibitState("Off", static node => Each<Button>(node, static button => button.Interactable = false))),
    ];

    private static void Each<T>(Node node, Action<T> step) where T : class
    {
        foreach (var found in node.Find<T>()) step(found);
    }

    private static Node Buttons() => Paper(
        new Button("ui/btn_orange", "Take a seat", Nothing, 46) { Size = new Vector2(400, 116) },
        new Button("ui/btn_naked", "Stay", Nothing, 42) { Size = new Vector2(372, 116) },
        new RoundButton("ui/btn_round_blue", "icons/plus", Nothing));

    private static Node Paper(params Node[] content)
    {
        var column = new Column { Spacing = 32 };
        foreach (var node in content) column.Add(node);
        return new Node { Size = new Vector2(1200, 800), Content = { new Frame("ui/frame_popup") { Stretch = 0 }, column } };
    }

    private static void Nothing() { }
}
