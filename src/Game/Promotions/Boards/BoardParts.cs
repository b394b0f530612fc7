using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>Parts that all painted boards share.</summary>
internal static class BoardParts
{
    /// <summary>The height after which the picture of a rope is repeated.</summary>
    private const float ROPE = 380;

    private const int MOST_IN_A_ROW = 4;
    private const float SMALLER = 0.7f;

    /// <summary>Length that ropes have above the design's upper edge, so that they reach the top of the tallest window.</summary>
    public const float FROM_ABOVE = 600;

    public static Node Rope(float x, float top, float length)
    {
        var rope = new Node { Size = new Vector2(24, length), Clips = true, Pivot = Anchors.Top, Position = new Vector2(x, top) };
        for (var y = 0f; y < length; y += ROPE) rope.Add(new Image("shop/rope") { Anchor = Anchors.Top, Pivot = Anchors.Top, Y = -y });
        return rope;
    }

    public static Node Hook(float x, float y) => new Image("shop/hook", 46) { Position = new Vector2(x, y) };

    /// <summary>Creates the note on play money that belongs under all prices.</summary>
    public static Label Note(float y) => ShopLooks.NoteOnPrices(Text.Key("DEALS_PLAY_MONEY"), TextLook.Soft, 22, y);

    public static Node Sign(Text title, float y) =>
        new Frame("ui/title_sign") { Size = new Vector2(700, 96), Y = y, Content = { new Label(title, TextLook.Title, 44) { Y = 2, MaxWidth = 450 } } };

    public static Node Cross(Action close, float x, float y) =>
        new CloseButton(close) { Position = new Vector2(x, y) };

    public static Node Help(TipId tip, float x, float y) =>
        new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(tip, force: true), 112)
        { Name = "HelpButton", Position = new Vector2(x, y) };

    /// <summary>Creates the small picture of an item or a currency.</summary>
    public static Image Icon(Prize prize, float size, float y = 0) => new(Reward.Preview(prize).Type.Icon) { Size = new Vector2(size), Y = y };

    /// <summary>Returns the number of an item, or the shortened amount of a currency.</summary>
    public static string Amount(Prize prize) =>
        Reward.Preview(prize) is { Type.IsThing: true } thing ? thing.Sum : Amounts.ShortFormatNumber(Reward.Preview(prize).Amount, 100_000);

    /// <summary>Shows everything that is in a package: up to four things in a row, more in two rows, where they are smaller.</summary>
    public static Column Goods(ShopProduct product, float icon, float type, float width)
    {
        var (rows, needed) = (new Column { Spacing = 12, Align = 0.5f }, 0f);
        var count = product.Contents.Count > MOST_IN_A_ROW ? 2 : 1;
        foreach (var things in product.Contents.Chunk(Math.Max(1, (product.Contents.Count + count - 1) / count)))
        {
            var (row, length) = (new Row { Spacing = 16 }, 0f);
            foreach (var prize in things)
            {
                var amount = new Label(Amount(prize), TextLook.DarkBold, type);
                row.Add(Icon(prize, icon));
                row.Add(amount);
                length += icon + amount.PreferredSize.X + 2 * row.Spacing;
            }
            rows.Add(row);
            needed = Math.Max(needed, length);
        }
        rows.Scale = new Vector2(Math.Min(count == 1 ? 1 : SMALLER, width / needed));
        return rows;
    }

    /// <param name="helpPage">The help page for this kind of deal.</param>
    /// <param name="words">The key of a text above the contents; empty for none.</param>
    public static void Explain(
        this RewardInfoTooltip balloon, ShopProduct product, Node asked, string helpPage = HelpPages.LIMITED_DEAL_GOODS, string words = "")
    {
        var rows = ShopLooks.Explain(product.Contents);
        balloon.Show(() => asked.WorldPosition, words.Length > 0 ? [(default, Text.Key(words)), .. rows] : rows, helpPage);
    }
}
