using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The paper that lists the goods, their price and what is left in the purse. Its lines appear one after the other.</summary>
internal sealed class BillPaper : Image
{
    private const float LINE = 52, TOP = 94, ROOM = 2 * LINE;
    private const float BETWEEN_LINES = 0.08f;

    private int m_Lines;

    public BillPaper(ShopProduct product) : base("shop/bill")
    {
        var purse = ShopManager.Instance.Purse?.Cents ?? 0;
        Add(new Label(product.Title, TextLook.DarkBold, 32) { Y = 176, MaxWidth = 430 });
        var lines = LinesOf(product);
        // If there are many items, their lines stand closer together, so that all fit.
        var line = Math.Min(LINE, ROOM / Math.Max(1, lines.Count - 1));
        for (var i = 0; i < lines.Count; i++)
            Write(
                lines[i],
                i == 0 ? product.PriceString : i == 1 && product.PercentageFree > 0 ? Text.Key("FREE_ON_TOP") : default,
                TOP - line * i,
                type: Math.Min(28, line * 0.9f));
        Write(Text.Key("IN_YOUR_PURSE"), PlayPurse.Write(purse), -72);
        if (product.Cents <= purse) Write(Text.Key("LEFT_AFTER_IT"), PlayPurse.Write(purse - product.Cents), -126, TextLook.DarkBold);
        else
        {
            Write(Text.Key("STILL_MISSING"), PlayPurse.Write(product.Cents - purse), -126, TextLook.DarkBold);
            Write(ShopManager.Instance.Purse?.Growth() ?? default, default, -172, TextLook.Faint, type: 24);
        }
    }

    /// <summary>
    /// Returns the lines for the goods. If a pack has more for its price than the smallest one, the additional amount gets a line of its
    /// own.
    /// </summary>
    private static IReadOnlyList<Text> LinesOf(ShopProduct product)
    {
        if (product.PercentageFree == 0) return [.. product.Contents.Select(static prize => Reward.Preview(prize).Words)];
        var plain = product.ProductAmount * 100 / (100 + product.PercentageFree);
        return
        [
            (Reward.Preview(product.Contents[0]) with { Amount = plain }).Words,
            Text.Key("X_ON_TOP", ("AMOUNT", Amounts.Written(product.ProductAmount - plain))),
            .. product.Contents.Skip(1).Select(static prize => Reward.Preview(prize).Words),
        ];
    }

    private void Write(Text what, Text much, float y, TextLook? look = null, float type = 28)
    {
        var line = new Node
        {
            Y = y,
            Alpha = 0,
            Content =
            {
                new Label(what, look ?? TextLook.Read, type) { Pivot = Anchors.Left, X = -208, MaxWidth = much.IsEmpty ? 416 : 290 },
                new Label(much, TextLook.DarkBold, 32) { Pivot = Anchors.Right, X = 208, MaxWidth = 120 },
            },
        };
        Add(line);
        line.TweenAlpha(1, 0.15f).Delay(0.25f + BETWEEN_LINES * m_Lines++);
    }
}
