using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Wheels.Shop;

/// <param name="IsAtWheel">Whether the player comes from the wheel that the tokens turn, and returns there.</param>
public sealed record SpinPackOffer(bool IsAtWheel = false) : IPopupArguments<SpinningWheelShopPopup>
{
    /// <summary>
    /// The packs of tokens for sale, with the ends of their offers in server seconds, and the addresses of pictures that the server has sent
    /// for them. Empty for none.
    /// </summary>
    public static IReadOnlyList<(ShopProduct Pack, long EndsAt, string Picture)> Packs =>
    [
        .. from promotion in PromotionMessageManager.Instance.GetPromotionsByTrigger(PromotionTriggers.OUT_OF_SPINS)
           from package in promotion.Packages
           let pack = ShopManager.Instance.GetProductByPackageId(package)
           where pack is not null
           select (pack, promotion.EndTime, Bargain.PictureOf(promotion)),
    ];

    /// <summary>Whether the merchant sells packs, or may sell some that the server didn't send when the game started.</summary>
    public static bool MayBeSold => Packs.Count > 0 || !PromotionMessageManager.Instance.KnowsTriggered;

    /// <summary>Offers packs of tokens to a player who wants more turns.</summary>
    public static async Task Open(bool isAtWheel = false)
    {
        await PromotionMessageManager.Instance.LoadTriggered();
        if (await ShopManager.Instance.Call(static () => Packs.Count > 0)) PopupManager.Instance.Show(new SpinPackOffer(isAtWheel));
    }
}

/// <summary>
/// The merchant's tray with packs of tokens for the wheel. If the player has bought some, their wheel opens when the player leaves the tray.
/// </summary>
public sealed class SpinningWheelShopPopup : BasePopup<SpinPackOffer>
{
    private const float BETWEEN = 360, HEIGHT = 680, MIDDLE = -165;
    private const int MOST_ON_TRAY = 3;

    private MerchantTray? m_Tray;

    /// <summary>The token that the player has last bought since the popup opened. Null for none.</summary>
    private ItemData? m_Bought;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.93f;

    protected override IEnumerable<IEvent> Follows => [ShopEvents.OnPurseChanged, PromotionMessageEvents.OnPromotionMessageAmountChanged];

    protected override Node Build()
    {
        m_Tray = new MerchantTray();
        var packs = SpinPackOffer.Packs;
        var stock = new Node { Size = new Vector2(packs.Count * BETWEEN, HEIGHT) };
        for (var i = 0; i < packs.Count; i++)
        {
            var (pack, endsAt, picture) = packs[i];
            var tokens = new SpinningWheelShopItem(pack, picture, endsAt, i == packs.Count / 2, () => Buy(pack), Redraw)
            {
                Position = new Vector2((i - (packs.Count - 1) / 2f) * BETWEEN, -100 - MIDDLE),
            };
            stock.Add(tokens);
            if (IsRedrawn) continue;
            tokens.Scale = Vector2.Zero;
            tokens.TweenScale(1, 0.33f, Ease.OutBack).Delay(0.25f + 0.1f * i);
        }
        // Packs that have no room on the tray can be scrolled to.
        var shown = packs.Count <= MOST_ON_TRAY ? stock
            : new ScrollView(isHorizontal: true, isVertical: false) { Size = new Vector2(MOST_ON_TRAY * BETWEEN, HEIGHT), Content = { stock } };
        shown.Y = MIDDLE;
        m_Tray.Add(shown);
        return new Stand(1780)
        {
            HasStampCard = true,
            Content =
            {
                new Node
                {
                    Content =
                    {
                        new Image("fx/glow", 1500) { Y = 60, Light = true, Tint = "#FFB84A", Alpha = 0.35f },
                        new Image("fx/rays", 1300) { Y = 100, Light = true, Tint = "#FFD27A", Alpha = 0.4f },
                        new Label(Text.Key("MORE_TURNS"), TextLook.Title, 60) { Y = 452, MaxWidth = 1300 },
                        new Label(Text.Key("TOKEN_WHEEL_EMPTY"), TextLook.Light, 32) { Active = Arguments.IsAtWheel && m_Bought is null, Y = 384, MaxWidth = 1300 },
                        m_Tray,
                        new CloseButton(Hide) { Position = new Vector2(826, 394) },
                        ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_TO_SPEND", ("AMOUNT", ShopManager.Instance.WrittenPurse)), TextLook.Soft, 24, -460, 1100),
                    },
                },
            },
        };
    }

    protected override void OnAppeared()
    {
        m_Tray!.ComeUp();
        foreach (var promotion in PromotionMessageManager.Instance.GetPromotionsByTrigger(PromotionTriggers.OUT_OF_SPINS))
            PromotionMessageManager.Instance.MarkPromoAsSeen(promotion);
    }

    protected override void OnHidden()
    {
        var token = m_Bought;
        m_Bought = null;
        if (token is null || IsGameEnding || SpinningWheelManager.Instance.GetSpinningWheelItem(token) is not { } wheel) return;
        PopupManager.Instance.Hide<InventoryPopup>();
        PopupManager.Instance.Hide<ShopPopup>();
        PopupManager.Instance.Hide<SpinningWheelPopup>();
        // If the popup closes because the player goes to a table, the wheel would cover that table.
        if (SceneLoadManager.Instance.IsLoadingScene) PopupManager.Instance.EnqueuePopup(wheel);
        else PopupManager.Instance.Show(wheel);
    }

    private async void Buy(ShopProduct pack)
    {
        if (!await ShopManager.Instance.PurchaseProduct(pack, nameof(SpinningWheelShopPopup)) || !IsOpen
            || pack.Contents.LastOrDefault() is not { Type: Prize.ITEM } token) return;
        m_Bought = ItemManager.Instance.GetItemData(token.Value);
        Redraw();
    }
}
