using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>Spends coins on scratch cards. What a card wins belongs to the player before they scratch it.</summary>
public sealed class ScratchCardManager : PlayerManager<ScratchCardManager>
{
    private const float LONGEST_WAIT_FOR_PICTURES = 1.5f;

    private readonly Busy m_Using = new();
    private ScratchCardShopData m_Shop = new();

    public static bool IsAvailable => DataPairManager.Instance.GetBool(ScratchCardSettings.IS_OFFERED);

    /// <summary>Opens the kiosk if there is one.</summary>
    public static void OpenKiosk()
    {
        if (IsAvailable) PopupManager.Instance.Show<ScratchCardShopPopup>();
    }

    /// <summary>The cards that are for sale now, from left to right.</summary>
    public IReadOnlyList<ScratchCardShopItemData> ShopItems =>
    [
        .. m_Shop.ShopItems
            .Where(static card => card.IsActive(Now) && ItemManager.Instance.GetItemData(card.CoinItem) is not null)
            .OrderBy(static card => card.OrderIndex),
    ];

    /// <summary>The card whose limited time ends first. Null if no card has a limited time.</summary>
    public ScratchCardShopItemData? ShortestLimited => ShopItems.Where(static card => card.IsLimitedTime).MinBy(static card => card.EndTime);

    /// <summary>The text and pictures above the cards today; null if the server has sent none.</summary>
    public ScratchCardShopBannerData? Banner => m_Shop.BannerAt(Now);

    /// <summary>
    /// Returns the name of the look that a coin and its card share. The coin's tag begins with it, and the name of its picture may end in it.
    /// Coins that the game has no drawings of look like the usual one.
    /// </summary>
    public static string LookOf(ItemData coin) => coin.TagNames
        .Select(static tag => tag.Replace("_scratch_coin", "", StringComparison.OrdinalIgnoreCase).ToLowerInvariant())
        .Append(coin.ImageUrl[(coin.ImageUrl.LastIndexOf('_') + 1)..])
        .FirstOrDefault(static look => Stage.Current.Host.Pictures.Has("scratch/card_" + look), "classic");

    /// <summary>Returns the packs in which a coin is sold. It is the first thing in them; others may follow.</summary>
    public static IEnumerable<ShopProduct> ProductsOf(ItemData coin) =>
        ShopManager.Instance.GetProductList(ShopProductCurrencyType.ScratchCoin)
            .Where(product => product.Contents is [{ Type: Prize.ITEM } first, ..] && first.Value == coin.ItemId);

    /// <summary>
    /// Spends a coin and shows the card. If that fails, nothing is lost, and the player is told. Does nothing while another coin is being
    /// spent, since the second card would cover the first. The card's pictures are made before the coin is spent: if they came later than the
    /// answer, the counters would show the win before the card.
    /// </summary>
    public async Task Use(ItemData coin)
    {
        if (m_Using.IsOn) return;
        var reply = await m_Using.During(async () =>
        {
            var pictures = Stage.Current.Host.Prepare(["scenes/kiosk", $"scratch/card_{LookOf(coin)}", ScratchCardPopup.FOIL]);
            await Task.WhenAny(pictures, Waits.WaitForSeconds(LONGEST_WAIT_FOR_PICTURES, DestroyToken));
            return await ExternalCommunicationManager.Instance.Ask(new UseScratchCoin { ItemId = coin.ItemId });
        });
        if (IsDestroyed || reply.IsExplained) return;
        if (reply.Value is { Success: true, ScratchedCards.Count: > 0 } used)
            PopupManager.Instance.Show(new ScratchCardOpening(coin, used, [.. WonBy(used).Select(static prize => Reward.Of(prize, default))]));
        else
        {
            // The coin may have been spent on another device.
            _ = InventoryManager.Instance.Refresh();
            PopupManager.Instance.ShowMessage(Text.Key("SCRATCH_COIN_FAILED"), Text.Key("SCRATCH_COIN_FAILED_TEXT"));
        }
    }

    /// <summary>Buys a pack of coins in the kiosk and immediately spends one of them on a card.</summary>
    public async Task Buy(ItemData coin, ShopProduct product)
    {
        if (!m_Using.IsOn && await ShopManager.Instance.PurchaseForUse(
            product, nameof(ScratchCardShopPopup), PopupManager.Instance.IsPopupOpen<ScratchCardShopPopup>))
            await Use(coin);
    }

    internal void Apply(ScratchCardShopData shop) => m_Shop = shop;

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, Read);

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    private void Read(GameData data)
    {
        if (data.All.Has(ScratchCardShopData.KEY)) Apply(HttpRecord.Read<ScratchCardShopData>(data.All.Member(ScratchCardShopData.KEY)));
    }

    private static IEnumerable<Prize> WonBy(ScratchCoinUsed used) =>
        Sum(used.ScratchedCards.SelectMany(static card => card.LuckyNumbers).Select(static lucky => lucky.Reward).OfType<Prize>());

    /// <summary>Adds up prizes of the same kind. Chips come first, items last.</summary>
    internal static IEnumerable<Prize> Sum(IEnumerable<Prize> prizes) => prizes
        .GroupBy(static prize => (prize.Type, Item: prize.Type == Prize.ITEM ? prize.Value : 0))
        .OrderBy(static same => (same.Key.Type == Prize.ITEM, same.Key.Type != Prize.CHIPS))
        .Select(static same => same.Key.Type == Prize.ITEM
            ? Prize.Item((int)same.Key.Item, same.Sum(static prize => prize.Amount))
            : new Prize(same.Key.Type, same.Sum(static prize => prize.Value)));
}
