using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>Explains a feature in a few words, each with a picture.</summary>
internal static class ExplainingPanel
{
    private const float ROW = 132, GAP = 12, FRAME = 176;

    public static PopupPanel Make(Text title, Action close, params IReadOnlyList<(string Picture, string Title, string Text)> tips)
    {
        var rows = new Column { Spacing = GAP, Size = new Vector2(860, 0), FillsAcross = true, Y = -16 };
        foreach (var tip in tips) rows.Add(new Frame("ui/frame_sheet")
        {
            Size = new Vector2(0, ROW),
            Content =
            {
                new Image(tip.Picture, 100) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 78 },
                new Label(Text.Key(tip.Title), TextLook.DarkBold, 30) { Anchor = Anchors.Left, Position = new Vector2(150, 30), MaxWidth = 680 },
                new Label(Text.Key(tip.Text), TextLook.Faint, 24)
                {
                    Anchor = Anchors.Left,
                    Position = new Vector2(150, -22),
                    MaxWidth = 680,
                    Wraps = true,
                    LineHeight = 1.2f,
                },
            },
        });
        return new PopupPanel(title, close) { Size = new Vector2(980, tips.Count * (ROW + GAP) + FRAME), Content = { rows } };
    }
}
