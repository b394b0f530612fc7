using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.GameBase.Ui;

/// <summary>Builds a panel that explains a feature in a few short texts, each with a picture.</summary>
public static class ExplainingPanel
{
    private const float ROW = 132, GAP = 12, FRAME = 176, FOOT = 92;

    /// <param name="page">The name of a help page with more details. If that page doesn't exist, there is no button for it.</param>
    public static PopupPanel Make(Text title, Action close, string page, params IReadOnlyList<(string Picture, string Title, string Text)> tips)
    {
        var foot = HelpshiftConfigManager.HasPage(page) ? FOOT : 0;
        var rows = new Column { Spacing = GAP, Size = new Vector2(860, 0), FillsAcross = true, Y = foot / 2 - 16 };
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
        var panel = new PopupPanel(title, close) { Size = new Vector2(980, tips.Count * (ROW + GAP) + FRAME + foot), Content = { rows } };
        if (foot > 0)
            panel.Add(new Button("ui/btn_blue_small", Text.Key("READ_MORE"), () => HelpshiftConfigManager.ShowPage(page), 30)
            {
                Name = "ReadMoreButton",
                Anchor = Anchors.Bottom,
                Y = 44,
                Size = new Vector2(320, 80),
            });
        return panel;
    }
}
