using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud;
using Quillfern.Game.Items;
using Quillfern.Game.Purchases;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>
/// Knows what is sold, and what the player has to pay with. Whatever has a price tag, wherever it hangs, is bought by
/// <see cref="PurchaseProduct"/>. The server hands over the goods; here they are only shown.
/// </summary>
public sealed class ShopManager : PlayerManager<ShopManager>
{
    private readonly PurchaseAndVerificationAPIProxy m_Bridge = new();
    private IReadOnlyList<PackageData> m_Packages = [];
    private Task<bool>? m_Opening;

    /// <summary>Other things that the merchant sells, beside the tabs of his cart. Features add theirs.</summary>
    public List<SideDoor> SideDoors { get; } = [];

    /// <summary>
    /// Packages that lie among the others for a while, by their numbers: until when, in server seconds. Features add theirs.
    /// </summary>
    public Dictionary<int, long> Offers { get; } = [];

    /// <summary>The offers that hold chips, or board money.</summary>
    public IEnumerable<ShopProduct> OffersOf(ShopProductCurrencyType type) => Offers.Keys.Select(GetProductByPackageId).OfType<ShopProduct>()
        .Where(product => product.Contents[0].Type == (type == ShopProductCurrencyType.HalvestraMoney ? Prize.BOARD_MONEY : Prize.CHIPS));

    /// <summary>Of each kind the smallest comes first.</summary>
    public IReadOnlyList<ShopProduct> ShopProductList { get; private set; } = [];

    /// <summary>Play money; null while the store isn't open.</summary>
    public PlayMoney? Purse => PurchaseAndVerificationManager.Instance.Shelf?.Purse;

    public bool CanPay(ShopProduct product) => product.Cents <= (Purse?.Cents ?? 0);

    public string WrittenPurse => PlayPurse.Write(Purse?.Cents ?? 0);

    /// <summary>What the player usually pays, in hundredths; 0 when he never has.</summary>
    public int ComfortPrice { get; private set; }

    /// <summary>The server sells nothing to this player.</summary>
    public bool PaymentBlocked => GameManager.Instance.Configuration.Game.Bool("paymentBlocked");

    /// <summary>Why the merchant sells nothing.</summary>
    public string PaymentBlockedWarningLanguageKey =>
        GameManager.Instance.Configuration.Game.Text("paymentBlockedWarningLanguageKey") is { Length: > 0 } key ? key : "PAYMENTS_BLOCKED";

    /// <summary>What is written under prices, with what the server wants to be read there. That is nothing as a rule.</summary>
    public static Text NoteOnPrices(Text note = default)
    {
        var rules = GameManager.Instance.Configuration.Game;
        if (!rules.Bool("showPurchaseWindowDisclaimer") || rules.Text("purchaseWindowDisclaimerLanguageKey") is not { Length: > 0 } key) return note;
        return note.IsEmpty ? Text.Key(key) : Text.By(() => $"{note} {Text.Key(key)}");
    }

    /// <inheritdoc cref="Checkout.IsBusy"/>
    public bool PurchaseInProgress => Checkout.IsBusy;

    internal Checkout Checkout => field ??= new(this);

    public bool IsShopReady => Purse is not null && ShopProductList.Count > 0;

    public IReadOnlyList<ShopProduct> GetProductList(ShopProductCurrencyType type) => [.. ShopProductList.Where(product => product.CurrencyType == type)];
    public ShopProduct? GetProductByPackageId(int packageId) => ShopProductList.FirstOrDefault(product => product.PackageId == packageId);

    /// <summary>The smallest that has so much.</summary>
    /// <param name="indexOffset">1 for the next larger one.</param>
    public ShopProduct? GetProductByMinimumRequired(ShopProductCurrencyType type, long minimum, int indexOffset = 0) =>
        GetProductList(type).SkipWhile(product => product.ProductAmount < minimum).ElementAtOrDefault(indexOffset);

    /// <summary>Lets the player buy something: he gets the bill, and decides.</summary>
    /// <param name="paymentPoint">Where he found it.</param>
    /// <param name="isUsedAtOnce">The caller goes on with the goods by himself: nobody thanks for them.</param>
    /// <returns>When it is over: whether he has got it.</returns>
    public Task<bool> PurchaseProduct(ShopProduct product, string paymentPoint = "", bool isUsedAtOnce = false) =>
        Checkout.Sell(product, paymentPoint, isUsedAtOnce);

    /// <summary>Lets the merchant help out a player who has too little for something. False when he can't, or needn't.</summary>
    public bool HelpOut(OutOfCurrency need)
    {
        if (!IsShopReady || PaymentBlocked || need.Missing <= 0 || GetProductList(need.Type).Count == 0) return false;
        // Nobody buys what is on its way to him.
        if (need.Type == ShopProductCurrencyType.Chips && GamesController.Instance.AwaitsChips) return false;
        PopupManager.Instance.Show(need);
        return true;
    }

    /// <summary>
    /// Whether the merchant has something now. When he was away he is called again, and the player is told if he still doesn't answer.
    /// </summary>
    public async Task<bool> Call(Func<bool> hasIt)
    {
        if (await OpenStore() && hasIt()) return true;
        if (!IsDestroyed) PurchaseFailures.TellClosed();
        return false;
    }

    /// <summary>Asks the store for its prices, and for the player's play money of today.</summary>
    /// <param name="price">When the purse doesn't hold so much, it may have grown over midnight.</param>
    internal async Task<bool> OpenStore(int price = 0)
    {
        if (IsShopReady && Purse!.Cents >= price && !PurchaseAndVerificationManager.Instance.IsPurseUnknown) return true;
        return await Refresh() && IsShopReady;
    }

    /// <inheritdoc cref="OpenStore"/>
    internal Task<bool> Refresh()
    {
        if (m_Opening is null or { IsCompleted: true }) m_Opening = Ask();
        return m_Opening;

        async Task<bool> Ask()
        {
            var isOpen = await PurchaseAndVerificationManager.Instance.Init(m_Bridge);
            if (IsDestroyed) return false;
            if (isOpen && ShopProductList.Count == 0) Fill();
            if (isOpen) ShopEvents.OnPurseChanged.Raise();
            else ShopEvents.OnShopInitializeFailed.Raise();
            return isOpen;
        }
    }

    /// <summary>Sells other goods in another store, where there is no server.</summary>
    internal void Offer(IReadOnlyList<PackageData> packages, StorePurchaseManagerBase store)
    {
        m_Packages = packages;
        _ = PurchaseAndVerificationManager.Instance.Init(m_Bridge, store);
        Fill();
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(ItemEvents.OnAllItemsLoaded, Begin);
        Hear(UserEvents.OnLevelChanged, WriteNewTags);
        Hear(HUDEvents.OnChipsHUDButtonClicked, OpenAtChips);
        Hear(HUDEvents.OnHalvestraMoneyHUDButtonClicked, OpenAtMoney);
        Hear(ShopEvents.OnTransactionCompleted, NoteComfortPrice);
        PurchaseAndVerificationManager.Instance.PurchaseComplete += Checkout.HandOverLate;
    }

    private static void OpenAtChips() => OpenFromHud(ShopProductCurrencyType.Chips);
    private static void OpenAtMoney() => OpenFromHud(ShopProductCurrencyType.HalvestraMoney);

    /// <summary>Over most popups the counters only tell how much there is; the cart itself follows them.</summary>
    private static void OpenFromHud(ShopProductCurrencyType tab)
    {
        if (!PopupManager.Instance.IsAPopupOpen || PopupManager.Instance.TopInSight is { LeadsToMerchant: true })
            PopupManager.Instance.Show(new ShopVisit(tab));
    }

    private void Apply(GameData data)
    {
        m_Packages = [.. data.All.Objects("packageList").Select(HttpRecord.Read<PackageData>)];
        ComfortPrice = new PackageData { DollarPrice = data.All.Text("comfortPrice") }.PriceInCents;
    }

    private void NoteComfortPrice(PaymentLogged delivery) => ComfortPrice = new PackageData { DollarPrice = delivery.Goods.ComfortPrice }.PriceInCents;

    /// <summary>Some packages are for trying things out.</summary>
    private static bool IsForPlayer(PackageData package) =>
        UserManager.Instance.Information.Developer || !package.Sku.Contains("test", StringComparison.Ordinal);

    private void Begin() => _ = Refresh();

    private void WriteNewTags(int level, int before) => Fill();

    private void Fill()
    {
        ShopProductList = ShopShelves.Fill(
            m_Packages.Where(IsForPlayer), PurchaseAndVerificationManager.Instance.Shelf?.Products ?? [], UserManager.Instance.Information.Level);
        Log.Info($"The merchant has {ShopProductList.Count} packages.");
        ShopEvents.OnAllDataHandledPackagesLoaded.Raise();
    }
}
