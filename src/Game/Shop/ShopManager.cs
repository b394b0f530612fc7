using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Hud;
using Quillfern.Game.Items;
using Quillfern.Game.Purchases;
using Quillfern.Game.Shop.Outside;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>
/// Knows what is sold and sells it: whatever has a price tag, wherever it hangs, is bought by <see cref="PurchaseProduct"/>. The server hands
/// over the goods; here they are only shown.
/// </summary>
public sealed class ShopManager : PlayerManager<ShopManager>
{
    private readonly PurchaseAndVerificationAPIProxy m_Bridge = new();
    private IReadOnlyList<PackageData> m_Packages = [];
    private readonly Busy m_Purchase = new();
    private Task<bool>? m_Opening;

    /// <summary>Other things that the merchant sells, beside the tabs of his cart. Features add theirs.</summary>
    public List<SideDoor> SideDoors { get; } = [];

    /// <summary>Packages that lie among the others for a while, by their numbers: until when, in server seconds. Features add theirs.</summary>
    public Dictionary<int, long> Offers { get; } = [];

    /// <summary>Those of them that hold chips, or board money.</summary>
    public IEnumerable<ShopProduct> OffersOf(ShopProductCurrencyType type) => Offers.Keys.Select(GetProductByPackageId).OfType<ShopProduct>()
        .Where(product => product.Contents[0].Type == (type == ShopProductCurrencyType.HalvestraMoney ? Prize.BOARD_MONEY : Prize.CHIPS));

    /// <summary>Of each kind the smallest comes first.</summary>
    public IReadOnlyList<ShopProduct> ShopProductList { get; private set; } = [];

    /// <summary>Play money; null while the store isn't open.</summary>
    public PlayMoney? Purse => PurchaseAndVerificationManager.Instance.Shelf?.Purse;

    public string WrittenPurse => PlayPurse.Write(Purse?.Cents ?? 0);

    /// <summary>What the player usually pays, in hundredths; 0 when he never has.</summary>
    public int ComfortPrice { get; private set; }

    /// <summary>The server sells nothing to this player.</summary>
    public bool PaymentBlocked => GameManager.Instance.Configuration.Game.Bool("paymentBlocked");

    /// <summary>Why it sells nothing.</summary>
    public string PaymentBlockedWarningLanguageKey =>
        GameManager.Instance.Configuration.Game.Text("paymentBlockedWarningLanguageKey") is { Length: > 0 } key ? key : "PAYMENTS_BLOCKED";

    /// <summary>From the bill until it is paid or put away.</summary>
    public bool PurchaseInProgress => m_Purchase.IsOn;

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
    public async Task<bool> PurchaseProduct(ShopProduct product, string paymentPoint = "", bool isUsedAtOnce = false)
    {
        if (PurchaseInProgress) return false;
        if (PaymentBlocked || !await OpenStore(product.Cents) || IsDestroyed)
        {
            if (!IsDestroyed) PurchaseFailures.Tell(PaymentBlocked ? PurchaseFailedReason.Blocked : PurchaseFailedReason.NoInternet);
            return false;
        }
        return !PurchaseInProgress && await m_Purchase.During(async () => await AskHowToPay(product) switch
        {
            PaymentMethod.Store => await PayHere(new(product, paymentPoint, isUsedAtOnce)),
            PaymentMethod.Browser => await PayOutside(new(product, paymentPoint, isUsedAtOnce)),
            _ => false,
        });
    }

    /// <summary>Lets the merchant help out a player who has too little for something. False when he can't, or needn't.</summary>
    public bool HelpOut(OutOfCurrency need)
    {
        if (!IsShopReady || PaymentBlocked || need.Missing <= 0 || GetProductList(need.Type).Count == 0) return false;
        PopupManager.Instance.Show(need);
        return true;
    }

    /// <summary>Pays a bill. Whatever comes of it is told to the player by then, save that he has changed his mind.</summary>
    /// <param name="putAway">Takes the bill off the screen before anything else comes.</param>
    internal async Task Pay(Bill bill, Action putAway)
    {
        var result = await PurchaseAndVerificationManager.Instance.DoPurchase(new(bill.Product.Package, bill.Product.Level, bill.PaymentPoint));
        bill.End(result.Delivery is not null);
        putAway();
        if (IsDestroyed) return;
        Tell(bill, result);
    }

    /// <summary>Whether the merchant has something now. When he was away he is called again, and the player is told if he still doesn't answer.</summary>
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
        if (IsShopReady && Purse!.Cents >= price) return true;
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

    /// <summary>Most platforms know one way only.</summary>
    private static async Task<PaymentMethod> AskHowToPay(ShopProduct product)
    {
        if (PurchaseAndVerificationManager.Instance.Outside is not { } outside) return PaymentMethod.Store;
        if (!outside.IsChoice) return PaymentMethod.Browser;
        if (!CorvellaPaymentConfig.Current.IsFor(product)) return PaymentMethod.Store;
        var choice = new PaymentChoice(CorvellaPaymentConfig.BonusFor(product));
        PopupManager.Instance.Show(choice);
        return await choice.Chosen;
    }

    private static async Task<bool> PayHere(Bill bill)
    {
        PopupManager.Instance.Show(bill);
        return await bill.Ended;
    }

    private async Task<bool> PayOutside(Bill bill)
    {
        using var waiting = CancellationTokenSource.CreateLinkedTokenSource(DestroyToken);
        PopupManager.Instance.Show(new PaymentInfo(waiting.Cancel));
        var result = await PurchaseAndVerificationManager.Instance.PayOutside(bill.Product.Package, waiting.Token);
        PopupManager.Instance.Hide<PaymentInfoPopup>();
        if (IsDestroyed) return false;
        Tell(bill, result);
        return result.Delivery is not null;
    }

    private void Tell(Bill bill, PurchaseResult result)
    {
        ShopEvents.OnPurseChanged.Raise();
        if (result.Delivery is not { } delivery) PurchaseFailures.Tell(result.Reason, () => _ = PurchaseProduct(bill.Product, bill.PaymentPoint));
        else if (bill.IsUsedAtOnce) Note(delivery);
        else Take(delivery);
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Take);
        Hear(ItemEvents.OnAllItemsLoaded, Begin);
        Hear(UserEvents.OnLevelChanged, WriteNewTags);
        Hear(HUDEvents.OnChipsHUDButtonClicked, OpenAtChips);
        Hear(HUDEvents.OnHalvestraMoneyHUDButtonClicked, OpenAtMoney);
        PurchaseAndVerificationManager.Instance.PurchaseComplete += TakeLate;
    }

    private static void OpenAtChips() => OpenFromHud(ShopProductCurrencyType.Chips);
    private static void OpenAtMoney() => OpenFromHud(ShopProductCurrencyType.HalvestraMoney);

    /// <summary>Over a popup the counters only tell how much there is; the cart itself follows them.</summary>
    private static void OpenFromHud(ShopProductCurrencyType tab)
    {
        if (!PopupManager.Instance.IsAPopupOpen) PopupManager.Instance.Show(new ShopVisit(tab));
    }

    private void Take(GameData data)
    {
        m_Packages = [.. data.All.Objects("packageList").Select(HttpRecord.Read<PackageData>)];
        ComfortPrice = new PackageData { DollarPrice = data.All.Text("comfortPrice") }.PriceInCents;
    }

    /// <summary>The store took its price without saying so.</summary>
    private void TakeLate(PaymentLogged delivery)
    {
        PopupManager.Instance.Hide<StillCountingPopup>();
        Take(delivery);
        _ = Refresh();
    }

    /// <summary>Shows what has been handed over.</summary>
    private void Take(PaymentLogged delivery)
    {
        Note(delivery);
        if (delivery.Rewards.Count > 0) Thank(new PurchaseThanks(delivery.Rewards, GetProductByPackageId(delivery.PackageId)?.Picture));
    }

    /// <summary>When nothing is in the way of being seen.</summary>
    private async void Thank(PurchaseThanks thanks)
    {
        if (!SceneLoadManager.Instance.IsLoadingScene || await Waits.WaitUntil(static () => !SceneLoadManager.Instance.IsLoadingScene, DestroyToken)) PopupManager.Instance.Show(thanks);
        else thanks.Release();
    }

    private void Note(PaymentLogged delivery)
    {
        ComfortPrice = new PackageData { DollarPrice = delivery.ComfortPrice }.PriceInCents;
        ShopEvents.OnTransactionCompleted.Raise(delivery);
    }

    /// <summary>Some are for trying things out.</summary>
    private static bool IsForPlayer(PackageData package) => UserManager.Instance.Information.Developer || !package.Sku.Contains("test", StringComparison.Ordinal);

    private void Begin() => _ = Refresh();

    private void WriteNewTags(int level, int before) => Fill();

    private void Fill()
    {
        ShopProductList = ShopShelves.Fill(m_Packages.Where(IsForPlayer), PurchaseAndVerificationManager.Instance.Shelf?.Products ?? [], UserManager.Instance.Information.Level);
        Log.Info($"The merchant has {ShopProductList.Count} packages.");
        ShopEvents.OnAllDataHandledPackagesLoaded.Raise();
    }
}
