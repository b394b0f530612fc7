using System.Globalization;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Purchases;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>
/// Has the products that are sold, and the player's play money. Everything that costs play money, anywhere in the game, is bought by
/// <see cref="PurchaseProduct"/> or <see cref="PurchaseForUse"/>. The server gives the goods to the player; this class only shows them.
/// </summary>
public sealed class ShopManager : PlayerManager<ShopManager>
{
    /// <summary>Seconds after midnight until the store is asked, since the server's clock may be a little behind.</summary>
    private const int AFTER_MIDNIGHT = 5;

    private readonly PurchaseAndVerificationAPIProxy m_Bridge = new();

    /// <summary>See <see cref="SetKeyIn"/>.</summary>
    private readonly Dictionary<int, Func<int>> m_Keys = [];
    private IReadOnlyList<PackageData> m_Packages = [];
    private Task<bool>? m_Opening;

    /// <summary>The player's day on which the store was last asked.</summary>
    private DateTime m_AskedOn;

    /// <summary>Buttons above the merchant's shelves that lead to other goods. Features add theirs.</summary>
    public List<SideDoor> SideDoors { get; } = [];

    /// <summary>The help for players who have lost their chips. It comes before anything that is sold. Null for none.</summary>
    public IBailout? House { get; set; }

    /// <summary>The offers for a limited time, by the ids of their packages.</summary>
    public Dictionary<int, OfferData> Offers { get; } = [];

    /// <summary>
    /// Returns the offers in the tab with chips, or those in the tab with board money. An offer can be in both. There are none while the server
    /// sells nothing to this player.
    /// </summary>
    public IEnumerable<ShopProduct> OffersOf(ShopProductCurrencyType type) => Offers.Values
        .Where(offer => !PaymentBlocked && offer.IsIn(type == ShopProductCurrencyType.HalvestraMoney ? OfferData.MONEY_TAB : OfferData.CHIPS_TAB))
        .Select(offer => GetProductByPackageId(offer.PackageId)).OfType<ShopProduct>();

    /// <summary>All products. Within each kind, the smallest comes first.</summary>
    public IReadOnlyList<ShopProduct> ShopProductList { get; private set; } = [];

    /// <summary>The player's play money, or null while the store isn't open.</summary>
    public PlayMoney? Purse => PurchaseAndVerificationManager.Instance.Shelf?.Purse;

    public bool CanPay(ShopProduct product) => product.Cents <= (Purse?.Cents ?? 0);

    /// <summary>Whether the player can pay for a pack that has at least this much of a currency.</summary>
    public bool CanBuy(ShopProductCurrencyType type, long amount) =>
        !PaymentBlocked && ShopProductList.Any(pack =>
            (pack.CurrencyType == type || Offers.ContainsKey(pack.PackageId)) && pack.AmountOf(type) >= amount && CanPay(pack));

    public string WrittenPurse => PlayPurse.Write(Purse?.Cents ?? 0);

    /// <summary>The price that the player usually pays, in hundredths; 0 if they have never bought anything.</summary>
    public int ComfortPrice { get; private set; }

    /// <summary>Whether the server sells nothing to this player.</summary>
    public bool PaymentBlocked => Session.Instance.Configuration.Game.Bool(ShopSettings.IS_CLOSED);

    /// <summary>The key of the text that says why the merchant sells nothing to this player.</summary>
    public string PaymentBlockedWarningLanguageKey =>
        Session.Instance.Configuration.Game.Text("paymentBlockedWarningLanguageKey") is { Length: > 0 } key ? key : "PAYMENTS_BLOCKED";

    /// <summary>Returns the text to show under prices: the given note, followed by the server's own if it has one.</summary>
    public static Text NoteOnPrices(Text note = default)
    {
        var rules = Session.Instance.Configuration.Game;
        if (!rules.Bool("showPurchaseWindowDisclaimer") || rules.Text("purchaseWindowDisclaimerLanguageKey") is not { Length: > 0 } key) return note;
        return note.IsEmpty ? Text.Key(key) : Text.By(() => $"{note} {Text.Key(key)}");
    }

    private static DateTime Today => PlayerDays.Of(TimeManager.Instance.GetLongServerTimeSeconds() - AFTER_MIDNIGHT);

    /// <inheritdoc cref="Checkout.IsBusy"/>
    public bool PurchaseInProgress => Checkout.IsBusy;

    internal Checkout Checkout => field ??= new(this);

    public bool IsShopReady => Purse is not null && ShopProductList.Count > 0;

    public IReadOnlyList<ShopProduct> GetProductList(ShopProductCurrencyType type) => [.. ShopProductList.Where(product => product.CurrencyType == type)];
    public ShopProduct? GetProductByPackageId(int packageId) => ShopProductList.FirstOrDefault(product => product.PackageId == packageId);

    /// <summary>Returns the smallest product with at least this amount, or null.</summary>
    /// <param name="indexOffset">0 for the smallest one, 1 for the next larger one.</param>
    public ShopProduct? GetProductByMinimumRequired(ShopProductCurrencyType type, long minimum, int indexOffset = 0) =>
        GetProductList(type).SkipWhile(product => product.ProductAmount < minimum).ElementAtOrDefault(indexOffset);

    /// <summary>Lets the player buy something: they get a bill, and decide whether to pay it.</summary>
    /// <param name="paymentPoint">The place in the game where the player found the product, for the server's records.</param>
    /// <returns>When the purchase is over: whether the player has got the goods.</returns>
    public Task<bool> PurchaseProduct(ShopProduct product, string paymentPoint = "") => Checkout.Sell(product, paymentPoint, isUsedAtOnce: false);

    /// <summary>
    /// Lets the player buy something that the caller uses immediately, so that the merchant doesn't thank them first. A player who has left in
    /// the meantime keeps it, and only sees that they have it.
    /// </summary>
    /// <param name="isHere">Returns whether the player is still where the goods are used.</param>
    /// <returns>When the purchase is over: whether the goods can be used now.</returns>
    public async Task<bool> PurchaseForUse(ShopProduct product, string paymentPoint, Func<bool> isHere)
    {
        if (!await Checkout.Sell(product, paymentPoint, isUsedAtOnce: true) || IsDestroyed) return false;
        if (isHere()) return true;
        PopupManager.Instance.Show(Reward.Of(product.Contents[0], Text.Key("RECEIVED")));
        return false;
    }

    /// <summary>
    /// Says which key is in a package. Some servers name it only to the feature that it belongs to, and not in the package.
    /// </summary>
    /// <param name="key">Returns the key's item number. Called when the items are known.</param>
    public void SetKeyIn(int packageId, Func<int> key)
    {
        m_Keys[packageId] = key;
        if (IsShopReady && m_Packages.Any(package => package.PackageId == packageId && package.Items.Count == 0)) Fill();
    }

    /// <summary>
    /// Offers packs to a player who has too little for something, or chips from the house if they can claim them. Returns false if there is
    /// nothing to offer, if the player needs nothing, or if they are about to receive chips.
    /// </summary>
    public bool HelpOut(OutOfCurrency need)
    {
        if (need.Missing <= 0) return false;
        // With packs or free chips from elsewhere, the player might have too many to be helped by the house.
        if (need.Type == ShopProductCurrencyType.Chips && House?.HelpOut(need.CanWait) == true) return true;
        // Don't sell chips while the player is about to receive some.
        if (PaymentBlocked || need.Type == ShopProductCurrencyType.Chips && GamesController.Instance.AwaitsChips) return false;
        if (IsShopReady && GetProductList(need.Type).Count > 0) PopupManager.Instance.Show(need);
        // A player who can go on without buying anything isn't sent to a shop that hasn't opened yet.
        else if (!IsShopReady && need.Instead is null) LeadToMerchant(need.Type, need.Needed);
        else return false;
        return true;
    }

    /// <summary>Tells a player with too little money what something costs, with a button that leads to the merchant.</summary>
    public static void LeadToMerchant(ShopProductCurrencyType type, long price) => PopupManager.Instance.Show(new MessagePopupParams
    {
        Title = Text.Key(type == ShopProductCurrencyType.Chips ? "NOT_ENOUGH_CHIPS_TITLE" : "NOT_ENOUGH_HMONEY_TITLE"),
        Message = Text.Key("THIS_COSTS_X", ("AMOUNT", Amounts.Written(price))),
        ButtonText = Text.Key("BUY_NOW"),
        ButtonAction = () => PopupManager.Instance.Show(new ShopVisit(type)),
        ShowCloseButton = true,
    });

    /// <summary>
    /// Opens the store if necessary, and returns whether it has what the caller wants to sell. If not, the player is told that the shop
    /// can't be opened.
    /// </summary>
    public async Task<bool> Call(Func<bool> hasIt)
    {
        if (await OpenStore() && hasIt()) return true;
        if (!IsDestroyed) PurchaseFailures.TellClosed();
        return false;
    }

    /// <summary>Opens the store if necessary, to have its prices and the player's current play money. Returns whether it is open.</summary>
    /// <param name="price">
    /// A price that the player wants to pay. If the purse doesn't hold it, the store is asked again, since the purse may have grown over
    /// midnight.
    /// </param>
    internal async Task<bool> OpenStore(int price = 0)
    {
        if (IsShopReady && Purse!.Cents >= price && !PurchaseAndVerificationManager.Instance.IsPurseUnknown) return true;
        return await Refresh() && IsShopReady;
    }

    /// <summary>Asks the store for its prices and the player's current play money. Returns whether it has answered.</summary>
    internal Task<bool> Refresh()
    {
        if (m_Opening is null or { IsCompleted: true }) m_Opening = Ask();
        return m_Opening;

        async Task<bool> Ask()
        {
            var (wasReady, before) = (IsShopReady, Purse?.Cents);
            m_AskedOn = Today;
            var isOpen = await PurchaseAndVerificationManager.Instance.Init(m_Bridge);
            if (IsDestroyed) return false;
            if (isOpen && !wasReady) Fill();
            if (!isOpen) ShopEvents.OnShopInitializeFailed.Raise();
            else if (Purse?.Cents != before) ShopEvents.OnPurseChanged.Raise();
            return isOpen;
        }
    }

    /// <summary>Replaces the packages and the store. For exhibits, which have no server.</summary>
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
        HearAny(UserEvents.OnLevelChanged, Fill);
        Hear(TimeEvents.OnSecondPassed, RefreshEachDay);
        Hear(HUDEvents.OnChipsHUDButtonClicked, OpenAtChips);
        Hear(HUDEvents.OnHalvestraMoneyHUDButtonClicked, OpenAtMoney);
        Hear(ShopEvents.OnOffersChanged, FollowOffers);
        Hear(ShopEvents.OnTransactionCompleted, NoteComfortPrice);
        Hear(ShopEvents.OnTransactionCompleted, ReportRevenue);
        PurchaseAndVerificationManager.Instance.PurchaseComplete += Checkout.HandOverLate;
    }

    private static void OpenAtChips() => OpenFromHud(ShopProductCurrencyType.Chips);
    private static void OpenAtMoney() => OpenFromHud(ShopProductCurrencyType.HalvestraMoney);

    /// <summary>
    /// Opens the shop when a counter is pressed. This has no effect over most popups. If the shop is already open, it handles the press
    /// itself.
    /// </summary>
    private static void OpenFromHud(ShopProductCurrencyType tab)
    {
        if (PopupManager.Instance.TopInSight is null or { LeadsToMerchant: true } or { LeavesHud: true })
            PopupManager.Instance.Show(new ShopVisit(tab));
    }

    private void Apply(GameData data)
    {
        var shop = HttpRecord.Read<ShopData>(data.All);
        m_Packages = shop.Packages;
        ComfortPrice = new PackageData { DollarPrice = shop.ComfortPrice }.PriceInCents;
    }

    private void NoteComfortPrice(PaymentLogged delivery)
    {
        if (delivery.Goods.ComfortPrice is { Length: > 0 } price) ComfortPrice = new PackageData { DollarPrice = price }.PriceInCents;
    }

    /// <summary>Reports to the attribution service how much the player has paid.</summary>
    private void ReportRevenue(PaymentLogged delivery)
    {
        if (GetProductByPackageId(delivery.PackageId) is not { } product) return;
        APIManager.Instance.ReportAPIAction(APIActionList.APPS_FLYER_SEND_EVENT, "af_purchase", new Dictionary<string, string>
        {
            ["af_currency"] = product.CurrencyCode,
            ["af_revenue"] = (product.Cents / 100m).ToString("0.00", CultureInfo.InvariantCulture),
            ["af_quantity"] = "1",
        });
    }

    private static bool IsForPlayer(PackageData package) => UserManager.Instance.Information.Developer || !package.IsTest;

    private void Begin()
    {
        _ = Refresh();
        HearAny(PopupEvents.OnPopupOpened, OpenAgain);
    }

    /// <summary>
    /// Asks the store again if it hasn't answered yet, since the popup that has just opened may show prices. If the server has no store, only
    /// players who want to buy something make the game ask again.
    /// </summary>
    private void OpenAgain()
    {
        if (!PurchaseAndVerificationManager.Instance.IsStoreMissing) _ = OpenStore();
    }

    /// <summary>
    /// Updates the player's play money, which grows every day. A player who is at a table at midnight is then offered what they can pay.
    /// </summary>
    private void RefreshEachDay()
    {
        if (IsShopReady && m_AskedOn != Today) _ = Refresh();
    }

    /// <summary>Sells the packages of new offers, and those of past ones only if they are in the list of all packages.</summary>
    private void FollowOffers()
    {
        var known = ShopProductList.Where(static product => product.IsOffer).Select(static product => product.PackageId);
        if (!Offers.Keys.ToHashSet().SetEquals(known)) Fill();
    }

    private void Fill()
    {
        foreach (var package in m_Packages)
            if (package.Items.Count == 0 && m_Keys.TryGetValue(package.PackageId, out var key)) package.Items = [new() { ItemId = key() }];
        ShopProductList = ShopShelves.Fill(
            m_Packages.Concat(Offers.Values.Select(static offer => offer.Package)).Where(IsForPlayer),
            PurchaseAndVerificationManager.Instance.Shelf?.Products ?? [],
            UserManager.Instance.Information.Level,
            Offers.ContainsKey);
        Log.Info($"The merchant has {ShopProductList.Count} packages.");
        ShopEvents.OnAllDataHandledPackagesLoaded.Raise();
    }
}
