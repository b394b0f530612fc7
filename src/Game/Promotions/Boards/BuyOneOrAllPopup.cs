/*
 * Offers three parcels side by side, and one product that contains them all, in a single popup.
 * The static Make resolves the packages through the shop and wraps the result in a Deal, whose
 * callback shows the popup. Build then fills two shared collections, the buy buttons and the
 * parcel nodes by package id, which the two End methods use later. One End runs when the clock is
 * over and locks the buttons. The other runs on a completed transaction, takes the prices away and
 * starts the search for the next deal of this kind.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Promotions.Boards;

/// <param name="Parcels">Three products with their pictures.</param>
/// <param name="All">The product that contains all that the three parcels contain.</param>
public sealed record OneOrAll(Text Title, long EndsAt, IReadOnlyList<(ShopProduct Product, string Picture)> Parcels, ShopProduct All)
    : IPopupArguments<BuyOneOrAllPopup>
{
    /// <summary>Creates the deal, or returns null while one of its packages isn't sold.</summary>
    public static Deal? Make(PromotionMessageData promotion)
    {
        // A promotion that doesn't carry data for this kind of deal gives null too.
        if (promotion.BuyOneOrAll is not { } theme) return null;
        (int Package, GraphicData? Picture)[] parcels =
        [
            (theme.FirstPackage, theme.FirstPicture),
            (theme.SecondPackage, theme.SecondPicture),
            (theme.ThirdPackage, theme.ThirdPicture),
        ];
        // OfType drops the products that weren't found, so a shorter array in the next line means
        // that a package is missing. That check must stay before the Zip below: Zip pairs by
        // position, and with a gap the later products would get the wrong pictures.
        var products = parcels.Select(static parcel => ShopManager.Instance.GetProductByPackageId(parcel.Package)).OfType<ShopProduct>().ToArray();
        if (products.Length < parcels.Length || ShopManager.Instance.GetProductByPackageId(theme.AllPackage) is not { } all) return null;
        var deal = new OneOrAll(
            Text.Key(promotion.Sign.Label),
            promotion.End,
            [.. products.Zip(parcels, static (product, parcel) => (product, parcel.Picture?.TextureUrl ?? ""))],
            all);
        // The middle parcel lends its picture to the whole deal. Index 1 exists because three
        // products were required above. A missing picture has become an empty string by then, not
        // null.
        return new(deal.Title, deal.Parcels[1].Picture, deal.EndsAt, () => PopupManager.Instance.Show(deal));
    }
}

/// <summary>Three parcels, tied together by one ribbon. The player buys one of them, or all together.</summary>
public sealed class BuyOneOrAllPopup : BasePopup<OneOrAll>
{
    /// <summary>
    /// Distance between the middles of neighbouring parcels. Build places them at (i - 1) * 504,
    /// that is at -504, 0 and 504, which is centred for three parcels and no other number.
    /// </summary>
    private const float APART = 504;
    private const float FADED = 0.4f, FADE_SECONDS = 0.33f;

    /// <summary>
    /// Holds the three parcel buttons and the one for all, so that both End methods reach them
    /// together. A buy button has to pass through Add to get in here.
    /// </summary>
    private readonly List<Button> m_Buttons = [];
    /// <summary>
    /// Maps a package id to the frame of its parcel. It also tells whether a delivery concerns this
    /// popup.
    /// </summary>
    private readonly Dictionary<int, Node> m_Parcels = [];
    private Node m_Bow = new(), m_FormerPrice = new();

    public override float Dims => 0.8f;
    public override bool ShowsPurse => true;

    /// <summary>
    /// The event carries a PaymentLogged, so this picks the End that takes a delivery. The clock in
    /// Build takes a plain Action and gets the End without parameters.
    /// </summary>
    protected override void OnShown() => Hear(ShopEvents.OnTransactionCompleted, End);

    protected override Node Build()
    {
        // The fields outlive a single build. Without clearing, End would still work on the buttons
        // and parcels of the former scene.
        m_Buttons.Clear();
        m_Parcels.Clear();
        var balloon = new RewardInfoTooltip();
        var scene = new Node();
        foreach (var (i, parcel) in Arguments.Parcels.Index())
            scene.Add(m_Parcels[parcel.Product.PackageId] = Parcel(parcel.Product, parcel.Picture, balloon, (i - 1) * APART));
        // Made before the scene so that it is registered in m_Buttons, after the three parcels. It
        // takes its place in the scene further down, between the bow and the former price, which
        // is the struck-out sum of the three single prices: parcels of 499, 499 and 999 cents give
        // 1997.
        var all = Add(new Button("ui/btn_orange", Text.Key("BUY_ALL_PRICE_X", ("PRICE", Arguments.All.PriceString)), BuyAll, 42)
        {
            Name = "BuyAll",
            Icon = "icons/play_money",
            Size = new Vector2(620, 120),
            Y = -426,
        });
        scene.Add(
            new Image("shop/band") { Size = new Vector2(1488, 66), Scaling = Scaling.Stretched, Y = -286 },
            BoardParts.Sign(Arguments.Title, 390),
            new DealClock(Arguments.EndsAt, 26, End) { Y = 318 },
            m_Bow = new Image("shop/bow", 270) { Y = -306 },
            all,
            m_FormerPrice = new Frame("ui/label")
            {
                Size = new Vector2(140, 56),
                Position = new Vector2(396, -426),
                Content =
                {
                    new Label(Text.Marked($"<s>{PlayPurse.Write(Arguments.Parcels.Sum(static parcel => parcel.Product.Cents))}</s>"), TextLook.Light,
                        32) { MaxWidth = 120 },
                },
            },
            BoardParts.Help(TipId.BuyOneOrAll, -740, 340),
            BoardParts.Cross(Hide, 740, 340),
            BoardParts.Note(-514));
        // All three info buttons share this one balloon. It lies beside the stand and not within
        // the scene.
        return new Node { Stretch = 0, Content = { new Stand(1640) { HasStampCard = true, Content = { scene } }, balloon } };
    }

    private Button Add(Button button)
    {
        m_Buttons.Add(button);
        return button;
    }

    private Node Parcel(ShopProduct product, string picture, RewardInfoTooltip balloon, float x)
    {
        // The button's callback hands this node to the balloon together with the product, so the
        // node is made first and the button is put into it.
        var info = new Node { Position = new Vector2(174, 0) };
        info.Add(new RoundButton("ui/btn_round_blue", "icons/info", () => balloon.Explain(product, info, HelpPages.BUY_ONE_OR_ALL_GOODS), 64)
        { Name = "DealInfo" });
        var goods = BoardParts.Goods(product, 62, 34, 430);
        goods.Y = -118;
        return new Frame("ui/frame_board")
        {
            Size = new Vector2(480, 676),
            Position = new Vector2(x, 16),
            Content =
            {
                new Image(DownloadManager.DrawingOf(picture, product.Picture)) { Size = new Vector2(420, 356), Y = 140 },
                info,
                new Label(product.Title, TextLook.DarkBold, 34) { Y = -68, MaxWidth = 400 },
                goods,
                Add(new Button("ui/btn_naked_small", product.PriceString, () => Buy(product), 34)
                {
                    Name = $"BuyParcel{product.PackageId}",
                    Icon = "icons/play_money",
                    Size = new Vector2(260, 84),
                    Y = -196,
                }),
            },
        };
    }

    private void BuyAll()
    {
        // A second press may come while the bow still bounces. The old tween is stopped first, or
        // two of them would set the scale at the same time.
        Tween.Kill(m_Bow);
        m_Bow.Scale = new Vector2(0.9f);
        m_Bow.TweenScale(1, 0.33f, Ease.OutBack);
        Buy(Arguments.All);
    }

    /// <summary>
    /// Nobody waits for the purchase here. The popup changes when OnTransactionCompleted reports
    /// the delivery, whichever button started it.
    /// </summary>
    private static void Buy(ShopProduct product) => _ = ShopManager.Instance.PurchaseProduct(product, nameof(BuyOneOrAllPopup));

    /// <summary>
    /// Removes the prices when one of the products has been bought, since the player can only buy once, and lets the parcels fade that they
    /// haven't bought. Listens to all deliveries, because the goods may arrive after the answer to the payment was lost.
    /// </summary>
    private void End(PaymentLogged delivery)
    {
        // Deliveries of other packages arrive here as well and are ignored by the next line.
        var isAll = delivery.PackageId == Arguments.All.PackageId;
        if (!isAll && !m_Parcels.ContainsKey(delivery.PackageId)) return;
        m_FormerPrice.Active = false;
        foreach (var button in m_Buttons) button.Active = false;
        // After buying everything, no parcel fades. With parcels 11, 12 and 13 and a delivery of
        // 12, the parts of 11 and 13 go down to 0.4. The children are faded and not the frame, so
        // the boards themselves stay solid.
        foreach (var (package, parcel) in m_Parcels)
            if (!isAll && package != delivery.PackageId)
                foreach (var part in parcel.Children) part.TweenAlpha(FADED, FADE_SECONDS);
        // Listening starts with the purchase, so no other deal opens over this one before that.
        // ShowNext is then tried every second, because another popup may still be on top.
        Hear(TimeEvents.OnSecondPassed, ShowNext);
    }

    /// <summary>Shows the next deal of this kind, if there is one, as soon as the player can see it.</summary>
    private void ShowNext()
    {
        if (PopupManager.Instance.Top == this) DealManager.Instance.BestOf(PanelType.BUY_1_OR_BUY_ALL)?.Open();
    }

    private void End()
    {
        // The buttons stay visible but can't be pressed, and the popup stays open. A payment that
        // was already under way can still arrive and is handled by the other End.
        foreach (var button in m_Buttons) button.Interactable = false;
    }
}
