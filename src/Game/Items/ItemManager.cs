using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>The catalogue: every kind of thing that there is, whether the player owns any or not. Fetched on the way to the lobby.</summary>
public sealed class ItemManager : PlayerManager<ItemManager>
{
    private static readonly LoadState[] m_Groups =
    [
        LoadState.ItemsLoadedAppearance, LoadState.ItemsLoadedShop, LoadState.ItemsLoadedChest, LoadState.ItemsLoadedCardPack,
        LoadState.ItemsLoadedOther,
    ];

    private Dictionary<int, ItemData> m_Items = [];

    /// <summary>In the order of the catalogue.</summary>
    public IReadOnlyList<ItemData> ItemList { get; private set; } = [];

    public ItemData? GetItemData(long itemID) => m_Items.GetValueOrDefault((int)Math.Clamp(itemID, 0, int.MaxValue));

    /// <summary>The first thing with the tag.</summary>
    public ItemData? GetItemData(string tag) => ItemList.FirstOrDefault(item => item.HasTag(tag));

    public IReadOnlyList<ItemData> GetAllItemsByType(string type) => [.. ItemList.Where(item => item.Type == type)];
    public IReadOnlyList<ItemData> GetAllItemsByAppearanceType(string appearanceType) => [.. ItemList.Where(item => item.AppearanceType == appearanceType)];
    public IReadOnlyList<ItemData> GetAllItemsByTag(string tag) => [.. ItemList.Where(item => item.HasTag(tag))];

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, Load);

    private async void Load(GameData data)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetItems { FetchItemList = true });
        if (IsDestroyed || !reply.IsAnswered) return;
        if (reply.IsResult(out var told)) Apply(told);
        foreach (var group in m_Groups) LoadEvents.OnLoadPercentageIncreased.Raise(group);
        ItemEvents.OnAllItemsLoaded.Raise();
    }

    internal void Apply(ItemsTold told)
    {
        if (told.ItemList is { } items)
        {
            foreach (var item in items) item.TagNames = TagManager.Instance.NamesOf(item.Tags);
            // Of two with the same number the first one counts.
            m_Items = items.DistinctBy(static item => item.ItemId).ToDictionary(static item => item.ItemId);
            ItemList = [.. m_Items.Values];
        }
        InventoryManager.Instance.Apply(told);
    }
}
