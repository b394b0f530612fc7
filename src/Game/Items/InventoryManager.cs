using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Social;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Items;

/// <summary>
/// What the player owns, as the server last told it. Whatever changes it, an answer or a table, the news comes by itself and before the answer:
/// no feature books anything here.
/// </summary>
public sealed class InventoryManager : PlayerManager<InventoryManager>
{
    private readonly HashSet<int> m_New = [];
    private readonly Dictionary<int, long> m_Coming = [];
    private Dictionary<int, long> m_Amounts = [];
    private readonly Busy m_Opening = new();
    private long m_Number = -1;
    private bool m_MayBeOld;

    /// <summary>Everything of which the player has some, in the order of the catalogue.</summary>
    public IReadOnlyList<ItemData> InventoryList => [.. ItemManager.Instance.ItemList.Where(item => GetInventoryAmount(item.ItemId) > 0)];

    /// <summary>What stands in the cupboard, group by group.</summary>
    public IReadOnlyList<ItemGroup> DisplayItemList => ItemGroup.Of(ItemManager.Instance.ItemList, GetDisplayAmount);

    /// <summary>How many of a type's things wait for the player as a gift, by their ids. A feature adds it when it begins.</summary>
    public static Dictionary<string, Func<int, int>> Gifts { get; } = [];

    /// <summary>The player's own, and those that he only has to take.</summary>
    public long GetDisplayAmount(ItemData item) => GetInventoryAmount(item) + (Gifts.GetValueOrDefault(item.Type)?.Invoke(item.ItemId) ?? 0);

    /// <summary>Of packs: how many of the same kind.</summary>
    public long GetInventoryAmount(ItemData item) =>
        item.PackKind is { Length: > 0 } kind
            ? ItemManager.Instance.ItemList.Where(other => other.PackKind == kind).Sum(other => GetInventoryAmount(other.ItemId))
            : GetInventoryAmount(item.ItemId);

    public long GetInventoryAmount(int itemID) => m_Amounts.GetValueOrDefault(itemID);

    /// <summary>What has arrived where it is kept: less than the player owns while something still flies there.</summary>
    public long GetShownAmount(int itemID) => Math.Max(0, GetInventoryAmount(itemID) - m_Coming.GetValueOrDefault(itemID));

    /// <summary>Counts so many only when the promise is disposed of.</summary>
    public IDisposable Hold(int itemID, long amount) => new Promise(this, itemID, amount);

    public long GetInventoryAmountForTag(string tag) =>
        ItemManager.Instance.ItemList.Where(item => item.HasTag(tag)).Sum(item => GetInventoryAmount(item.ItemId));

    /// <summary>What stands in the cupboard for a thing: of packs the plainest of their kind, else the thing itself.</summary>
    public static ItemData ShownFor(ItemData item) =>
        item.PackKind is { Length: > 0 } kind ? ItemManager.Instance.ItemList.FirstOrDefault(other => other.PackKind == kind) ?? item : item;

    /// <summary>Whether the thing is the player's, or everybody's.</summary>
    public bool IsItemOwned(int itemID) => GetInventoryAmount(itemID) > 0 || ItemManager.Instance.GetItemData(itemID) is { IsEverybodys: true };

    /// <summary>How many things wait to be opened or used.</summary>
    public long GetCurrentInventoryItemsToShow() =>
        ItemManager.Instance.ItemList.Where(static item => item.Type != ItemTypes.CONSUMABLE && ItemAction.Of(ItemAction.Uses, item) is not null)
            .Sum(item => GetInventoryAmount(item.ItemId));

    /// <summary>Gained since the cupboard was last looked into.</summary>
    public bool IsNew(ItemData item) => m_New.Contains(item.ItemId);
    public void ForgetNewItem(ItemData item) => m_New.Remove(item.ItemId);
    public void ForgetNewItems() => m_New.Clear();

    /// <summary>An opening is on its way. Until it has ended, however it does, nothing else can be opened.</summary>
    public bool IsOpeningItem => m_Opening.IsOn;

    /// <summary>Opens one chest of a kind that the player owns, and shows what was in it.</summary>
    public async Task OpenChest(ItemData chest)
    {
        if (IsOpeningItem) return;
        var reply = await m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new OpenChest { ItemId = chest.ItemId }));
        if (IsDestroyed) return;
        if (reply.IsResult(out var opened) && opened.Rewards is { } rewards) PopupManager.Instance.Show(OpenedChest.With(chest, rewards));
        else Regret(reply);
    }

    /// <summary>Uses up one thing of a kind, or puts it on. False when nothing came of it, and nothing is lost then.</summary>
    public async Task<bool> UseItem(ItemData item)
    {
        if (IsOpeningItem) return false;
        var reply = await m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new UseItem { ItemIds = [item.ItemId] }));
        if (IsDestroyed) return false;
        if (reply.IsResult(out var used) && used.Result) return true;
        Regret(reply);
        return false;
    }

    /// <summary>Takes what is newer than what is known.</summary>
    internal void Apply(ItemsTold told)
    {
        if (told.Inventory is null || told.Number < m_Number) return;
        var (before, isFirst) = (m_Amounts, m_Number < 0);
        m_Number = told.Number;
        m_Amounts = told.Inventory.GroupBy(static row => row.ItemId).ToDictionary(static rows => rows.Key, static rows => rows.Sum(static row => row.Amount));
        ItemData[] gained = isFirst ? [] : [.. InventoryList.Where(item => GetInventoryAmount(item.ItemId) > before.GetValueOrDefault(item.ItemId))];
        m_New.UnionWith(gained.Select(static item => ShownFor(item).ItemId));
        m_New.RemoveWhere(item => ItemManager.Instance.GetItemData(item) is not { } known || GetInventoryAmount(known) == 0);
        InventoryEvents.OnInventoryUpdated.Raise();
        if (gained.Length > 0) ItemEvents.OnNewItemsAcquired.Raise(gained);
        if (m_MayBeOld) _ = Refresh();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<ItemsTold>(Apply);
        SocialLayerManager.Instance.Listen<EmptyRecord>(ItemCommands.ON_INVENTORY_CHANGED, told => _ = Refresh());
        Hear(SocialLayerManager.Instance.Joined, () => _ = Refresh());
    }

    /// <summary>The try has cost nothing, but the thing may have been used elsewhere.</summary>
    private void Regret<T>(Reply<T> reply) where T : class
    {
        if (reply.IsAnswered) _ = Refresh();
        if (!reply.HasToldWhy)
            PopupManager.Instance.Show(
                new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
    }

    /// <summary>Something has changed without a request, or may have while the line was away.</summary>
    public async Task Refresh()
    {
        // The first answer is on its way, and may be older than this.
        m_MayBeOld = m_Number < 0;
        if (m_MayBeOld) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetItems());
        if (!IsDestroyed && reply.IsResult(out var told)) Apply(told);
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
