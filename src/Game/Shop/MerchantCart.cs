using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.Leagues;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The merchant's cart: goods on two shelves, with price tags hanging from them.</summary>
internal sealed class MerchantCart : Node
{
    private const float SHELF_LEFT = -376, SHELF_WIDTH = 1150;
    private const float FIRST_SHELF = 56, SHELF_HEIGHT = 300;

    /// <summary>Items with less room than this on the shelf are smaller. Otherwise their prices would cover each other.</summary>
    private const float LEAST_ROOM = 230;

    private const float UNTIL_GOODS = 0.2f;
    private const float BETWEEN_GOODS = 0.02f;

    private static readonly ShopProductCurrencyType[] m_Kinds = [ShopProductCurrencyType.Chips, ShopProductCurrencyType.HalvestraMoney];

    private readonly List<(SideDoor Door, Button Button, Image Limited)> m_Doors = [];
    private readonly Node m_Goods = new() { Name = "Goods" };
    private readonly OptionsSlider m_Tabs = new(520, Text.Key("CHIPS"), Text.Key("HALVESTRA_MONEY")) { Name = "ShopTabs", Position = new Vector2(-92, 252) };
    private readonly MoneySlate m_Slate = new() { Position = new Vector2(-592, -282) };
    private readonly Label m_Note = new(ShopManager.NoteOnPrices(Text.Key("PLAY_MONEY_ONLY")), ShopLooks.OnWood, 22)
    { Pivot = Anchors.Left, Position = new Vector2(-728, -438), Wraps = true, PrefersOneLine = true, Align = Anchors.Left, LineHeight = 1 };
    private readonly Label m_Perk = ShopLooks.Words("", ShopLooks.OnWood, 22, 360, 50);
    private readonly Loader m_Loader = new(120) { Name = "ShopLoader", Position = new Vector2(199, -60) };
    private readonly Mascot m_Merchant = new("merchant", new Vector2(300, 420)) { Position = new Vector2(-592, -114), Scale = new Vector2(0.9f) };

    public MerchantCart(ShopProductCurrencyType tab, Action close)
    {
        m_Perk.Position = new Vector2(30, -438);
        m_Tabs.SetAsSelected(Array.IndexOf(m_Kinds, tab), animated: false);
        m_Tabs.OnSelectedSliderOptionIndexChanged += _ => Exchange();
        Add(new Image("shop/cart") { Y = -90 });
        Add(m_Merchant);
        Add(new Image("shop/counter") { Position = new Vector2(-592, -257) });
        Add(m_Merchant.Front);
        Add(m_Slate);
        for (var row = 0; row < 2; row++) Add(new Image("shop/shelf") { Position = new Vector2(199, 15 - SHELF_HEIGHT * row) });
        Add(m_Goods);
        Add(m_Loader);
        Add(m_Tabs);
        Add(m_Note);
        Add(m_Perk);
        Add(new StampCardHUDButton { Position = new Vector2(560, -438) });
        var aside = 626f;
        foreach (var door in ShopManager.Instance.SideDoors.Where(static door => door.IsOpen()))
        {
            var button = new Button("ui/btn_blue_small", door.Text, door.Open, 22)
            { Name = door.Name, Icon = door.Icon, Size = new Vector2(276, 78), Position = new Vector2(aside, 256) };
            var limited = new Image("icons/clock") { Size = new Vector2(48), X = -104, Active = false };
            button.Content.Add(limited);
            Add(button);
            m_Doors.Add((door, button, limited));
            aside -= 292;
        }
        Add(new Image("shop/awning") { Y = 354 });
        Add(new Frame("ui/title_sign")
        {
            Size = new Vector2(700, 96),
            Y = 410,
            Content = { new Label(Text.Key("MERCHANTS_CART"), TextLook.Title, 40) { Y = 2, MaxWidth = 450 } },
        });
        Add(new CloseButton(close) { Position = new Vector2(826, 394) });
        Fill(UNTIL_GOODS);
    }

    /// <summary>Whether the merchant is hidden here, because a popup over the cart shows him.</summary>
    public bool IsMerchantAway { set => m_Merchant.Active = m_Merchant.Front.Active = !value; }

    /// <summary>The open tab: chips or board money.</summary>
    public ShopProductCurrencyType Tab => m_Kinds[m_Tabs.SelectedIndex];

    public void Open(ShopProductCurrencyType tab) => m_Tabs.SetAsSelected(Array.IndexOf(m_Kinds, tab));

    protected override void OnEnable()
    {
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Exchange);
        Hear(ShopEvents.OnOffersChanged, Exchange);
        Hear(ShopEvents.OnPurseChanged, ShowPrices);
        Hear(FreeBonusEvents.OnStatusUpdated, ShowPrices);
        Hear(FreeBonusEvents.OnStatusUpdated, ShowPerk);
        Hear(TimeEvents.OnSecondPassed, RefreshDoors);
        RefreshDoors();
    }

    protected override void OnStart()
    {
        var rest = m_Merchant.Y;
        m_Merchant.Y -= 200;
        m_Merchant.TweenY(rest, 0.5f, Ease.OutExpo);
        m_Merchant.Play("welcome");
    }

    /// <summary>
    /// Updates the buttons that lead to other goods. A button with something for a limited time shows its picture and the time left.
    /// </summary>
    private void RefreshDoors()
    {
        foreach (var (door, button, limited) in m_Doors)
        {
            if (door.Limited() is var (icon, endsAt))
            {
                limited.Show(icon);
                (limited.Active, button.Icon, button.Text, button.Sub) = (
                    true,
                    null,
                    Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(endsAt)),
                    door.Text);
            }
            else if (limited.Active) (limited.Active, button.Icon, button.Text, button.Sub) = (false, door.Icon, door.Text, "");
        }
    }

    private void ShowPrices()
    {
        foreach (var item in m_Goods.Children.OfType<ShopItem>()) item.Show(ShopManager.Instance.Purse?.Cents ?? 0);
    }

    /// <summary>Shows how much the player's league rank adds to the free gift.</summary>
    private void ShowPerk()
    {
        var (bonuses, channel) = (FreeBonusManager.Instance, (FreeBonusChannel)m_Tabs.SelectedIndex);
        m_Perk.Text = bonuses.Has(channel)
            ? LeaguePerks.Describe("LEAGUE_RAISES_GIFT", bonuses.GetReward(channel), bonuses.GetLeaguePerkReward(channel), isOnPaper: null) : default;
        m_Note.Size = new Vector2(m_Perk.Text.IsEmpty ? 980 : 560, 50);
    }

    private void Exchange()
    {
        foreach (var item in m_Goods.Children.OfType<ShelfItem>().ToArray()) item.Leave();
        Fill(0.1f);
    }

    /// <summary>Fills the shelves, from the dearest pack to the cheapest. The free gift comes last.</summary>
    private void Fill(float delay)
    {
        ShowPerk();
        var shop = ShopManager.Instance;
        // An offer comes before the pack of the same price.
        ShopProduct[] products = shop.IsShopReady
            ? [.. shop.OffersOf(Tab).Concat(shop.GetProductList(Tab)).OrderByDescending(static product => product.Cents)] : [];
        m_Loader.Active = !shop.IsShopReady;
        var hasGift = shop.IsShopReady && FreeBonusManager.Instance.Has((FreeBonusChannel)m_Tabs.SelectedIndex);
        var columns = Math.Max(3, (products.Length + (hasGift ? 2 : 1)) / 2);
        var room = SHELF_WIDTH / columns;
        ShelfItem[] items = [.. products.Select(product => new ShopItem(product, Tab, room, () => Buy(product)))];
        if (hasGift) items = [.. items, new GiftItem((FreeBonusChannel)m_Tabs.SelectedIndex)];
        for (var i = 0; i < items.Length; i++)
        {
            items[i].Position = new Vector2(SHELF_LEFT + room * (i % columns + 0.5f), FIRST_SHELF - SHELF_HEIGHT * (i / columns));
            m_Goods.Add(items[i]);
            items[i].Enter(delay + i * BETWEEN_GOODS, Math.Min(1, room / LEAST_ROOM));
        }
    }

    /// <summary>
    /// Lets the player buy a product, or shows on the slate how much they lack. If the purse seems too small, the store is asked first,
    /// since the purse may have grown over midnight.
    /// </summary>
    private async void Buy(ShopProduct product)
    {
        var shop = ShopManager.Instance;
        var isOpen = await shop.OpenStore(product.Cents);
        if (IsDestroyed) return;
        if (isOpen && product.Cents > shop.Purse!.Cents) m_Slate.Answer(product.Cents);
        else _ = shop.PurchaseProduct(product, "shop");
    }
}
