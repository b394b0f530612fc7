using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>
/// Creates the tiles of the settings. They have an icon, a name and, at the right end, a switch or an arrow with the current value.
/// </summary>
internal static class SettingsTile
{
    public const float HEIGHT = 84;

    private static readonly Colour m_Brass = "#C99A62";

    public static Node Switch(string icon, string key, bool isOn, Action<bool> changed)
    {
        var toggle = new Toggle(isOn, changed, width: 120) { Name = key + "Switch", Anchor = Anchors.Right, X = -18 };
        return Fill(new Sheet(toggle), icon, key, 150, toggle);
    }

    public static Node Opening(string icon, string key, Action open, Text value = default)
    {
        var state = new Row { Anchor = Anchors.Right, X = -18, Spacing = 8 };
        state.Add(new Label(value, TextLook.Faint, 24) { Name = "Value", MaxWidth = 170 });
        state.Add(new Image("icons/arrow_right", 40) { Tint = m_Brass });
        return Fill(new Sheet(open), icon, key, value.IsEmpty ? 76 : 240, state);
    }

    /// <summary>Creates a tile with a tick, for something that is done and can't be pressed any more.</summary>
    public static Node Settled(string icon, string key)
    {
        var tile = Fill(new Sheet(static () => { }), icon, key, 76, new Image("icons/check", 44) { Anchor = Anchors.Right, X = -22, Tint = "#3FA57A" });
        tile.Interactable = false;
        return tile;
    }

    /// <summary>
    /// Creates the text that says what a press on a tile costs. The text goes above the row of the tile, so that the player reads it first.
    /// </summary>
    /// <param name="side">The side of the row on which the tile is.</param>
    public static Node CostOf(SettingsEntry entry, float width, Vector2 side) =>
        new Label(Text.MarkedBy(() => $"<b>{Text.Key(entry.Key)}</b> · {entry.Cost}"), TextLook.Faint, 24)
        {
            Name = entry.Key + "Cost",
            Size = new Vector2(width - 16, 0),
            Wraps = true,
            Align = side,
        };

    private static Sheet Fill(Sheet tile, string icon, string key, float end, Node state)
    {
        (tile.Name, tile.Size) = (key, new Vector2(0, HEIGHT));
        tile.Add(new Image(icon, 56) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 50 });
        tile.Add(new Label(Text.Key(key), TextLook.DarkBold, 28)
        { Anchor = Anchors.Left, Sides = (92, end), Size = new Vector2(-92 - end, 70), Wraps = true, PrefersOneLine = true, LineHeight = 1.1f });
        tile.Add(state);
        return tile;
    }
}
