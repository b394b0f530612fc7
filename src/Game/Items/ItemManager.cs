using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Net.Http;

namespace Quillfern.Game.Items;

public static class ItemEvents
{
    public static Action? OnAllItemsLoaded;
}

/// <summary>Asks for the catalogue of items when the game data is there, and tells the loading bar of each of its five groups.</summary>
public sealed class ItemManager : PlayerManager<ItemManager>
{
    private static readonly LoadState[] m_Groups =
    [
        LoadState.ItemsLoadedAppearance, LoadState.ItemsLoadedShop, LoadState.ItemsLoadedChest, LoadState.ItemsLoadedCardPack,
        LoadState.ItemsLoadedOther,
    ];

    private static readonly string[] m_Parts =
    [
        "fetchItemList", "fetchInventory", "fetchSaleList", "fetchTagList", "fetchCategoryList", "fetchGiftableCategoryList",
    ];

    protected override void OnCreate() => LoadEvents.OnGameDataRead += Load;
    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= Load;

    private async void Load(GameData data)
    {
        var body = new JsonObject { ["itemListVersionHash"] = GameManager.Instance.Config.BuildVersion };
        foreach (var part in m_Parts) body[part] = true;
        var reply = await ExternalCommunicationManager.Instance.Call("v1.0/item/get-items.json", body);
        if (IsDestroyed || !reply.IsAnswered) return;
        foreach (var group in m_Groups) LoadEvents.OnLoadPercentageIncreased.Raise(group);
        ItemEvents.OnAllItemsLoaded.Raise();
    }
}
