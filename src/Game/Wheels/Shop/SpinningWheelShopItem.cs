using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Net.Pictures;

namespace Quillfern.Game.Wheels.Shop;

/// <summary>The tokens of a pack, arranged like a fan, with the pack's price.</summary>
internal sealed class SpinningWheelShopItem : Node
{
    private const int MOST_SEEN = 5;

    /// <summary>The size at which the number of turns fits in every language, so that all packs on the shelf look the same.</summary>
    private const float TYPE = 36;

    /// <param name="picture">The address of a picture that replaces the tokens; empty for none.</param>
    /// <param name="endsAt">The end of the offer in server seconds. In the last week a clock shows the time that is left.</param>
    /// <param name="ended">Called when that clock has run out.</param>
    public SpinningWheelShopItem(ShopProduct product, string picture, long endsAt, bool isPopular, Action buy, Action ended)
    {
        // A pack may contain other things. The tokens are listed last.
        var turns = (int)(product.Contents.LastOrDefault()?.Amount ?? 0);
        var seen = picture.Length > 0 ? 0 : Math.Min(turns, MOST_SEEN);
        if (picture.Length > 0) Add(new RemotePicture(picture) { Size = new Vector2(330, 200), Y = 60 });
        for (var i = 0; i < seen; i++)
            Add(new Image("items/spin_token", seen == 1 ? 210 : 168)
            {
                Pivot = Anchors.Bottom,
                Position = new Vector2((i - (seen - 1) / 2f) * (seen > 3 ? 38 : 62), seen > 1 && i % 2 == 1 ? 14 : -26),
                Rotation = (seen / 2 - i) * 5,
            });
        Add(new Label(turns == 1 ? Text.Key("ONE_TURN") : Text.Key("X_TURNS", ("AMOUNT", $"{turns}")), ShopLooks.Gilt, TYPE) { Y = -76, MaxWidth = 296 });
        var tag = new PriceTag(product.PriceString, buy, new Box(-130, -60, 260, 300))
        { Name = $"Buy{product.PackageId}", Pivot = Anchors.Top, Y = -117, Scale = new Vector2(1.3f) };
        if (isPopular) tag.Paint("shop/price_orange");
        Add(tag);
        if (Foot(product, endsAt, isPopular, ended) is not { } foot) return;
        foot.Y = -296;
        Add(foot);
    }

    /// <summary>Returns what is written under the pack, or null for nothing.</summary>
    private static Node? Foot(ShopProduct product, long endsAt, bool isPopular, Action ended)
    {
        var isReduced = product.Package.DiscountPercentage > 0;
        if (TimeManager.Instance.SecondsUntil(endsAt) > TimeManager.TIME_ONE_WEEK_IN_SECONDS)
            return isReduced ? ShopLooks.FormerPrice(product, TextLook.Light, 30)
                : isPopular ? new Frame("shop/ribbon")
                { Size = new Vector2(270, 58), Tint = "#E3B6FF", Content = { ShopLooks.Words(Text.Key("MOST_POPULAR"), TextLook.DarkBold, 26, 222, 50) } }
                : null;
        var clock = new DealClock(endsAt, 24, ended);
        if (!isReduced) return clock;
        var former = ShopLooks.FormerPrice(product, TextLook.Light, 24);
        (clock.Y, former.Y) = (12, -32);
        return new Node { Content = { clock, former } };
    }
}
