using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Shop;

/// <summary>The looks and labels that all parts of the shop share.</summary>
internal static class ShopLooks
{
    public static readonly TextLook Chalk = new("Chalk", "#FFF8E8", "#E4EDE4") { Face = FontFace.Bold };
    public static readonly TextLook OnWood = new("OnWood", "#FFF3D8", "#FFE2AE") { Face = FontFace.Bold, Outline = "#2A120899", OutlineWidth = 0.08f };
    public static readonly TextLook Gilt =
        TextLook.Gold with { Name = "Gilt", Outline = "#33160A", OutlineWidth = 0.16f, Drop = "#1E0A04", DropDown = 0.06f, Pen = 0.02f };
    public static readonly TextLook Silver = Gilt with { Name = "Silver", Top = "#FFFFFF", Bottom = "#C6D6EC", Outline = "#16263F", Drop = "#0B1526" };

    /// <summary>The colour of ribbons on offers, which are only there for a limited time.</summary>
    public static readonly Colour Hurried = "#FFA79A";

    /// <summary>Returns what an item is good for. Empty for currencies, which everybody knows.</summary>
    private static Text UseOf(Prize prize) =>
        prize.Type == Prize.ITEM && ItemManager.Instance.GetItemData(prize.Value) is { } item ? item.AboutInOffers : default;

    /// <summary>Returns the name and the use of each prize.</summary>
    public static IReadOnlyList<(Text Name, Text Use)> Explain(IEnumerable<Prize> prizes) =>
        [.. prizes.Select(static prize => (Name(prize), UseOf(prize)))];

    /// <summary>Returns a prize's amount and name, with the sign of board money. Large amounts are shortened, as in "150k chips".</summary>
    private static Text Name(Prize prize)
    {
        var reward = Reward.Preview(prize);
        if (reward.Type.Counted is not { } phrase) return reward.Words;
        var amount = Amounts.FormatNumber(reward.Amount, prize.Type == Prize.CHIPS ? 100_000 : 10_000);
        return Text.Key(phrase, ("AMOUNT", Text.Marked($"{reward.Type.Sign} {amount}".TrimStart())));
    }

    /// <summary>Creates the amount that is in a package or, if it contains several things, their amounts side by side.</summary>
    public static Node Sum(ShopProduct product, float type, float width)
    {
        if (product.Contents.Count == 1) return new Label(Amounts.Written(product.ProductAmount), LookOf(product.Contents[0]), type) { MaxWidth = width };
        var row = new Row { Spacing = type / 2 };
        foreach (var prize in product.Contents)
            row.Add(new Label(Amounts.ShortFormatNumber(Reward.Preview(prize).Amount, 10_000), LookOf(prize), 0.8f * type));
        return row;
    }

    private static TextLook LookOf(Prize prize) => prize.Type == Prize.BOARD_MONEY ? Silver : Gilt;

    /// <summary>Creates a label whose text continues in a second line if it doesn't fit in the first.</summary>
    public static Label Words(Text text, TextLook look, float type, float width, float height) =>
        new(text, look, type) { Size = new Vector2(width, height), Wraps = true, PrefersOneLine = true, Align = Anchors.Centre, LineHeight = 1 };

    /// <summary>Creates a label with the note that <see cref="ShopManager.NoteOnPrices"/> returns.</summary>
    public static Label NoteOnPrices(Text note, TextLook look, float type, float y, float width = 1000)
    {
        var label = Words(ShopManager.NoteOnPrices(note), look, type, width, 2.1f * type);
        label.Y = y;
        return label;
    }

    /// <summary>Creates a label with the package's earlier price, struck out. It is empty if the price hasn't been reduced or isn't known.</summary>
    public static Label FormerPrice(ShopProduct product, TextLook look, float type) => new(
        product.Package.DiscountPercentage > 0 && product.PriceString != ShopProduct.NO_PRICE
            ? Text.Marked($"<s>{Prices.GetFakeDiscountPrice(product.PriceString, product.Package.DiscountPercentage)}</s>") : default, look, type)
    { MaxWidth = 4 * type };

    /// <summary>
    /// Creates a seal that says how much more the player gets for the money than in the basic pack, which has a seal of its own. An offer may
    /// have its own words. Hidden for other goods at 0 percent.
    /// </summary>
    public static Image Sticker(ShopProduct product, float width)
    {
        var offer = ShopManager.Instance.Offers.GetValueOrDefault(product.PackageId);
        var percentage = product.CurrencyType == ShopProductCurrencyType.Offer ? product.Package.DiscountPercentage : product.PercentageFree;
        Text words = product.Package.IsTest ? "Test package"
            : offer is { ValueLangKey.Length: > 0 } ? Text.Key(offer.ValueLangKey, ("AMOUNT", offer.Value))
            : percentage == 0 && product.CurrencyType is ShopProductCurrencyType.Chips or ShopProductCurrencyType.HalvestraMoney
            ? Text.Key("BASE_PACKAGE") : default;
        var seal = new Image("shop/sticker", width) { Rotation = -8, Active = percentage > 0 || !words.IsEmpty };
        if (words.IsEmpty)
            seal.Add(
                new Label(Amounts.Percent(percentage), TextLook.Light, width / 4) { Y = width * 0.12f },
                new Label(Text.Key("EXTRA_ON_TOP"), TextLook.Light, width / 5.2f) { Y = -width * 0.14f, MaxWidth = width * 0.8f });
        else seal.Add(Words(words, TextLook.Light, width / 5.2f, width * 0.8f, width * 0.5f));
        return seal;
    }
}
