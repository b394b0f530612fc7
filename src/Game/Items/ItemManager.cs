using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>The catalogue of all items, whether the player has any or not. It is fetched before the lobby opens.</summary>
public sealed class ItemManager : PlayerManager<ItemManager>
{
    private static readonly LoadState[] m_Groups =
    [
        LoadState.ItemsLoadedAppearance, LoadState.ItemsLoadedShop, LoadState.ItemsLoadedChest, LoadState.ItemsLoadedCardPack,
        LoadState.ItemsLoadedOther,
    ];

    private Dictionary<int, ItemData> m_Items = [];

    /// <summary>All items, in the order of the catalogue.</summary>
    public IReadOnlyList<ItemData> ItemList { get; private set; } = [];

    public ItemData? GetItemData(long itemID) => m_Items.GetValueOrDefault((int)Math.Clamp(itemID, 0, int.MaxValue));

    /// <summary>Returns the first item with a tag.</summary>
    public ItemData? GetItemData(string tag) => ItemList.FirstOrDefault(item => item.HasTag(tag));

    /// <summary>Returns the deluxe dice of a kind.</summary>
    public ItemData? GetItemDataByPaidRollConfigID(int config) => ItemList.FirstOrDefault(item => item.PaidRollConfigId == config);

    public IReadOnlyList<ItemData> GetAllItemsByType(string type) => [.. ItemList.Where(item => item.Type == type)];
    public IReadOnlyList<ItemData> GetAllItemsByAppearanceType(string appearanceType) => [.. ItemList.Where(item => item.AppearanceType == appearanceType)];
    public IReadOnlyList<ItemData> GetAllItemsByTag(string tag) => [.. ItemList.Where(item => item.HasTag(tag))];

    private static GetItems Request => new() { Version = ApplicationManager.Instance.Config.BuildVersion, FetchItemList = true };

    /// <summary>Fetches the catalogue and the player's items again. Needed if an item can't be bought as it is shown.</summary>
    public async Task Refresh()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(Request, delivery: Delivery.Renewal);
        if (!IsDestroyed && reply.IsResult(out var result)) Apply(result);
    }

    protected override void OnCreate() => HearAny(LoadEvents.OnGameDataRead, Load);

    private async void Load()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(Request);
        if (IsDestroyed || !reply.IsAnswered) return;
        if (reply.IsResult(out var result)) Apply(result);
        foreach (var group in m_Groups) LoadEvents.OnLoadPercentageIncreased.Raise(group);
        ItemEvents.OnAllItemsLoaded.Raise();
    }

    internal void Apply(ItemsResult result)
    {
        if (result.ItemList is { Count: > 0 } items)
        {
            foreach (var item in items) item.TagNames = TagManager.Instance.NamesOf(item.Tags);
            // If two items have the same number, the first one counts.
            m_Items = items.DistinctBy(static item => item.ItemId).ToDictionary(static item => item.ItemId);
            ItemList = [.. m_Items.Values];
        }
        InventoryManager.Instance.Apply(result);
    }
}
