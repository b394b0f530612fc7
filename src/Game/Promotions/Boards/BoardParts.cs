using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hints;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>What all painted boards are made of.</summary>
internal static class BoardParts
{
    /// <summary>From one rope to the next under it, where it has to be longer.</summary>
    private const float ROPE = 380;

    /// <summary>How much higher ropes must begin that come from above the window, also in the highest one.</summary>
    public const float FROM_ABOVE = 600;

    public static Node Rope(float x, float top, float length)
    {
        var rope = new Node { Size = new Vector2(24, length), Clips = true, Pivot = Anchors.Top, Position = new Vector2(x, top) };
        for (var y = 0f; y < length; y += ROPE) rope.Add(new Image("shop/rope") { Anchor = Anchors.Top, Pivot = Anchors.Top, Y = -y });
        return rope;
    }

    public static Node Hook(float x, float y) => new Image("shop/hook", 46) { Position = new Vector2(x, y) };

    /// <summary>Under everything that has a price.</summary>
    public static Label Note(float y) => ShopLooks.NoteOnPrices(Text.Key("DEALS_PLAY_MONEY"), TextLook.Soft, 22, y);

    public static Node Sign(Text title, float y) =>
        new Frame("ui/title_sign") { Size = new Vector2(700, 96), Y = y, Content = { new Label(title, TextLook.Title, 44) { Y = 2, MaxWidth = 450 } } };

    public static Node Cross(Action close, float x, float y) =>
        new RoundButton("ui/btn_round_red", "icons/close", close, 112) { Name = "CloseButton", Position = new Vector2(x, y) };

    public static Node Help(TipId tip, float x, float y) =>
        new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(tip, force: true), 112)
        { Name = "HelpButton", Position = new Vector2(x, y) };

    /// <summary>A thing or a currency, small.</summary>
    public static Image Icon(Prize prize, float size, float y = 0) => new(Reward.Preview(prize).Type.Icon) { Size = new Vector2(size), Y = y };

    /// <summary>So many of a thing, or so much of a currency, short.</summary>
    public static string Amount(Prize prize) =>
        Reward.Preview(prize) is { Type.IsThing: true } thing ? thing.Sum : Amounts.ShortFormatNumber(Reward.Preview(prize).Amount, 100_000);

    /// <summary>Everything that is in a package, in a row.</summary>
    public static Row Goods(ShopProduct product, float icon, float type)
    {
        var row = new Row { Spacing = 16 };
        foreach (var prize in product.Contents)
        {
            row.Add(Icon(prize, icon));
            row.Add(new Label(Amount(prize), TextLook.DarkBold, type));
        }
        return row;
    }

    /// <param name="helpPage">That for deals of its kind.</param>
    public static void Explain(this RewardInfoTooltip balloon, ShopProduct product, Node asked, string helpPage = "limited_offers_rewards_faq") =>
        balloon.Show(() => asked.WorldPosition, ShopLooks.Explain(product.Contents), helpPage);
}
