using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Items;

/// <summary>
/// The player's items, as the server last reported them. The server reports each change before it answers the request that has caused the
/// change. So features needn't fetch the items after a successful request.
/// </summary>
public sealed class InventoryManager : PlayerManager<InventoryManager>
{
    private readonly HashSet<int> m_New = [];
    private readonly Dictionary<int, long> m_Coming = [];
    private Dictionary<int, long> m_Amounts = [];
    private readonly Busy m_Opening = new();
    private long m_Number = -1;
    private bool m_MayBeOld;

    /// <summary>All items of which the player has some, in the order of the catalogue.</summary>
    public IReadOnlyList<ItemData> InventoryList => [.. ItemManager.Instance.ItemList.Where(item => GetInventoryAmount(item.ItemId) > 0)];

    /// <summary>The groups of items that the inventory shows.</summary>
    public IReadOnlyList<ItemGroup> DisplayItemList => ItemGroup.Of(ItemManager.Instance.ItemList, GetDisplayAmount);

    /// <summary>
    /// Functions that return how many of an item the player can claim as a gift, by the type of the item. Each feature adds its function
    /// when the game starts.
    /// </summary>
    public static Dictionary<string, Func<int, int>> Gifts { get; } = [];

    /// <summary>Returns how many of an item the player has, including gifts that they only have to claim.</summary>
    public long GetDisplayAmount(ItemData item) => GetInventoryAmount(item) + (Gifts.GetValueOrDefault(item.Type)?.Invoke(item.ItemId) ?? 0);

    /// <summary>Returns how many of an item the player has. For packs, all of the same kind count.</summary>
    public long GetInventoryAmount(ItemData item) =>
        item.PackKind is { Length: > 0 } kind
            ? ItemManager.Instance.ItemList.Where(other => other.PackKind == kind).Sum(other => GetInventoryAmount(other.ItemId))
            : GetInventoryAmount(item.ItemId);

    public long GetInventoryAmount(int itemID) => m_Amounts.GetValueOrDefault(itemID);

    /// <summary>
    /// Returns how many of an item the game shows. While some are still flying to their place, this is less than the player owns.
    /// </summary>
    public long GetShownAmount(int itemID) => Math.Max(0, GetInventoryAmount(itemID) - m_Coming.GetValueOrDefault(itemID));

    /// <summary>Holds an amount back from <see cref="GetShownAmount"/> until the returned object is disposed.</summary>
    public IDisposable Hold(int itemID, long amount) => new Promise(this, itemID, amount);

    public long GetInventoryAmountForTag(string tag) =>
        ItemManager.Instance.ItemList.Where(item => item.HasTag(tag)).Sum(item => GetInventoryAmount(item.ItemId));

    /// <summary>
    /// Packs of the same kind share one place in the inventory. For a pack, returns the item that is shown there, which is the first of its
    /// kind. Returns any other item itself.
    /// </summary>
    public static ItemData ShownFor(ItemData item) =>
        item.PackKind is { Length: > 0 } kind ? ItemManager.Instance.ItemList.FirstOrDefault(other => other.PackKind == kind) ?? item : item;

    /// <summary>Whether the player has the item, or it is one that everybody has.</summary>
    public bool IsItemOwned(int itemID) => GetInventoryAmount(itemID) > 0 || ItemManager.Instance.GetItemData(itemID) is { IsEverybodys: true };

    /// <summary>Returns how many items can be opened or used. Consumables, such as stickers, aren't counted.</summary>
    public long GetCurrentInventoryItemsToShow() =>
        ItemManager.Instance.ItemList.Where(static item => item.Type != ItemTypes.CONSUMABLE && ItemAction.Of(ItemAction.Uses, item) is not null)
            .Sum(item => GetInventoryAmount(item.ItemId));

    /// <summary>Whether the player has gained the item since they last looked at the inventory.</summary>
    public bool IsNew(ItemData item) => m_New.Contains(item.ItemId);
    public void ForgetNewItem(ItemData item) => m_New.Remove(item.ItemId);
    public void ForgetNewItems() => m_New.Clear();

    /// <summary>
    /// Whether <see cref="OpenChest"/> or <see cref="UseItem"/> waits for the server. Until it answers, both ignore further calls.
    /// </summary>
    public bool IsOpeningItem => m_Opening.IsOn;

    /// <summary>Opens one chest of a kind that the player owns, and shows its rewards.</summary>
    public async Task OpenChest(ItemData chest)
    {
        if (IsOpeningItem) return;
        var opening = m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new OpenChest { ItemId = chest.ItemId }));
        // A chest that the player has just won opens by itself, some time after the last press.
        PopupManager.Instance.ShowAwaited(opening);
        var reply = await opening;
        if (IsDestroyed) return;
        if (reply.IsResult(out var opened) && opened.Rewards is { } rewards) PopupManager.Instance.Show(OpenedChest.With(chest, rewards));
        else Regret(reply);
    }

    /// <summary>Uses up an item, or selects one that the player wears, such as their piece. Returns false if that failed.</summary>
    public async Task<bool> UseItem(ItemData item)
    {
        if (IsOpeningItem) return false;
        var reply = await m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new UseItem { ItemIds = [item.ItemId] }));
        if (IsDestroyed) return false;
        if (reply.IsResult(out var used) && used.Result) return true;
        Regret(reply);
        return false;
    }

    /// <summary>Applies the server's list, unless a newer one is known.</summary>
    internal void Apply(ItemsResult data)
    {
        if (data.Inventory is null || data.Number < m_Number) return;
        var (before, isFirst) = (m_Amounts, m_Number < 0);
        m_Number = data.Number;
        m_Amounts = data.Inventory.GroupBy(static row => row.ItemId).ToDictionary(static rows => rows.Key, static rows => rows.Sum(static row => row.Amount));
        ItemData[] gained = isFirst ? [] : [.. InventoryList.Where(item => GetInventoryAmount(item.ItemId) > before.GetValueOrDefault(item.ItemId))];
        m_New.UnionWith(gained.Where(static item => item.Type is ItemTypes.CHEST or ItemTypes.CARD_PACK or ItemTypes.PAID_ROLL or ItemTypes.SPIN_TOKEN)
            .Select(static item => ShownFor(item).ItemId));
        m_New.RemoveWhere(item => ItemManager.Instance.GetItemData(item) is not { } known || GetInventoryAmount(known) == 0);
        InventoryEvents.OnInventoryUpdated.Raise();
        if (gained.Length > 0) ItemEvents.OnNewItemsAcquired.Raise(gained);
        if (m_MayBeOld) _ = Refresh();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<ItemsResult>(Apply);
        ExternalCommunicationManager.Instance.Listen<ItemsChanged>(Apply);
        SocialLayerManager.Instance.Listen<EmptyRecord>(ItemCommands.ON_INVENTORY_CHANGED, data => _ = Refresh());
        Hear(SocialLayerManager.Instance.Joined, () => _ = Refresh());
    }

    /// <summary>
    /// Explains a failed request. The item may have been used on another device, so the items are fetched again, unless the server can't be
    /// reached.
    /// </summary>
    private void Regret<T>(Reply<T> reply) where T : class
    {
        if (reply.IsAnswered) _ = Refresh();
        if (!reply.IsExplained)
            PopupManager.Instance.Show(
                new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
    }

    /// <summary>
    /// Fetches the player's items again. Needed when the server reports a change, since that message doesn't contain the items, and
    /// whenever such a message may have been lost.
    /// </summary>
    public async Task Refresh()
    {
        // If the first report is still on its way, it may be out of date. In that case, the items are fetched again after it has arrived.
        m_MayBeOld = m_Number < 0;
        if (m_MayBeOld) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetItems(), delivery: Delivery.Renewal);
        if (!IsDestroyed && reply.IsResult(out var data)) Apply(data);
    }

    private sealed class Promise : IDisposable
    {
        private readonly InventoryManager m_Inventory;
        private readonly int m_Item;
        private long m_Amount;

        public Promise(InventoryManager inventory, int item, long amount)
        {
            (m_Inventory, m_Item, m_Amount) = (inventory, item, amount);
            Add(amount);
        }

        public void Dispose()
        {
            if (m_Amount == 0 || m_Inventory.IsDestroyed) return;
            Add(-m_Amount);
            m_Amount = 0;
        }

        private void Add(long amount)
        {
            m_Inventory.m_Coming[m_Item] = m_Inventory.m_Coming.GetValueOrDefault(m_Item) + amount;
            InventoryEvents.OnInventoryUpdated.Raise();
        }
    }
}
