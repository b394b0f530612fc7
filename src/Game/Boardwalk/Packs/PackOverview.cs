using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>All cards from the opened packs, each street once and the dearest first.</summary>
public sealed class PackOverview : Node
{
    private const int MOST_IN_ROW = 7, MOST_ROWS = 3;
    private const float CARD = 180, GAP = 34, BETWEEN_ROWS = 74, MOST_GROWN = 1.5f;

    /// <summary>The room between the title and the buttons.</summary>
    private static readonly Vector2 m_Room = new(1600, 620);

    public PackOverview(OpenedPacks opened)
    {
        var lines = Math.Clamp((opened.Cards.Count + MOST_IN_ROW - 1) / MOST_IN_ROW, 1, MOST_ROWS);
        var columns = Math.Max(1, (opened.Cards.Count + lines - 1) / lines);
        var scale = Math.Min(MOST_GROWN, Math.Min(m_Room.X / (columns * (CARD + GAP)), m_Room.Y / (lines * (CARD * 1.4f + BETWEEN_ROWS))));
        var rows = new Column { Spacing = BETWEEN_ROWS };
        var delay = 0f;
        foreach (var some in opened.Cards.Reverse().Chunk(columns))
        {
            var row = new Row { Spacing = GAP };
            foreach (var drawn in some)
            {
                var card = new StreetCard(drawn, CARD, drawn.Owned, drawn.Worth * drawn.Spares) { Scale = Vector2.Zero };
                AddProgress(card, drawn);
                card.Add(new Frame("ui/label")
                {
                    Size = new Vector2(62, 42),
                    Position = new Vector2(72, -110),
                    Content = { new Label($"{drawn.Amount}×", TextLook.Gold, 25) { MaxWidth = 50 } },
                });
                card.TweenScale(1, 0.33f, Ease.OutBack).Delay(delay += 0.06f);
                row.Add(new Node { Size = card.Size, Content = { card } });
            }
            rows.Add(row);
        }
        var title = new Label(Text.Key("RECEIVED"), TextLook.Title, 70) { Y = 440, Scale = Vector2.Zero };
        var sums = new Row
        {
            Y = 374,
            Scale = Vector2.Zero,
            Spacing = 44,
            Content =
            {
                new Label(Text.Key("X_CARDS", ("AMOUNT", $"{opened.Cards.Sum(static card => card.Amount)}")), TextLook.Light, 34) { MaxWidth = 400 },
                new Label(Text.Key(opened.Count == 1 ? "ONE_CARDPACK_OPENED" : "X_CARDPACKS_OPENED", ("AMOUNT", $"{opened.Count}")), TextLook.Soft,
                    30) { MaxWidth = 480 },
                new Label(Text.Key("NO_CARDPACKS_LEFT"), TextLook.Soft, 30)
                { Active = InventoryManager.Instance.GetInventoryAmount(opened.Pack) == 0, MaxWidth = 300 },
            },
        };
        Add(title, new Node { Y = 30, Scale = new Vector2(scale), Content = { rows } }, sums);
        title.TweenScale(1, 0.5f, Ease.OutBack);
        sums.TweenScale(1, 0.5f, Ease.OutBack).Delay(0.05f);
    }

    /// <summary>
    /// Adds a bar with the progress to the street's next house. Spare cards show the chips paid for them instead, since their street needs
    /// no more cards.
    /// </summary>
    private static void AddProgress(StreetCard card, DrawnCard drawn)
    {
        if (drawn.Needed > 0 && drawn.Spares == 0)
        {
            var bar = new ProgressBar(CARD * 0.8f, 28) { Y = -CARD * 0.8f, FillPicture = "ui/progress_fill_ink" };
            bar.SetProgress(drawn.Owned, drawn.Needed);
            card.Add(bar);
        }
        if (drawn.CanBuild) card.Add(new Image("board/upgrade", CARD * 0.24f) { Position = new Vector2(-CARD * 0.4f, -CARD * 0.8f) });
    }
}
