using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>All cards that were in the packs, each street once.</summary>
public sealed class PackOverview : Node
{
    private const int MOST_IN_ROW = 7;
    private const float CARD = 180, GAP = 34;

    public PackOverview(OpenedPacks opened)
    {
        var columns = Math.Min(MOST_IN_ROW, Math.Max(1, opened.Cards.Count <= MOST_IN_ROW ? opened.Cards.Count : (opened.Cards.Count + 1) / 2));
        var rows = new Column { Spacing = 74 };
        var delay = 0f;
        foreach (var some in opened.Cards.Chunk(columns))
        {
            var row = new Row { Spacing = GAP };
            foreach (var drawn in some)
            {
                var card = new StreetCard(drawn, CARD, drawn.Owned) { Scale = Vector2.Zero };
                card.Add(new Label($"{drawn.Amount}×", TextLook.Hero, 46) { Position = new Vector2(-CARD * 0.36f, -CARD * 0.5f) });
                card.TweenScale(1, 0.33f, Ease.OutBack).Delay(delay += 0.06f);
                row.Add(new Node { Size = card.Size, Content = { card } });
            }
            rows.Add(row);
        }
        var isLarge = opened.Cards.Count > 2 * MOST_IN_ROW;
        Add(new Label(Text.Key("RECEIVED"), TextLook.Title, 70) { Y = 440 });
        Add(new Node { Y = 30, Scale = new Vector2(isLarge ? 0.72f : opened.Cards.Count > MOST_IN_ROW ? 0.95f : 1.25f), Content = { rows } });
        if (opened.Cards.Count(static card => card.CanBuild) is > 0 and var houses)
            Add(new Label(Text.Key(houses == 1 ? "ONE_UPGRADE_AVAILABLE" : "X_UPGRADES_AVAILABLE", ("AMOUNT", $"{houses}")), TextLook.Gold, 36) { Y = 368 });
    }
}
