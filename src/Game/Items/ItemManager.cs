using System.Collections;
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

/// <summary>
/// Asks for the catalogue of items when the game data is there. Its five groups are told to the loading bar one after the other, with a
/// pause for their pictures.
/// </summary>
public sealed class ItemManager : Singleton<ItemManager>
{
    private const float PAUSE_FOR_PICTURES = 0.5f;

    private static readonly LoadState[] m_Groups =
    [
        LoadState.ItemsLoadedAppearance, LoadState.ItemsLoadedShop, LoadState.ItemsLoadedChest, LoadState.ItemsLoadedCardPack,
        LoadState.ItemsLoadedOther,
    ];

    private static readonly string[] m_Parts =
    [
        "fetchItemList", "fetchInventory", "fetchSaleList", "fetchTagList", "fetchCategoryList", "fetchGiftableCategoryList",
    ];

    protected override void OnCreate()
    {
        LoadEvents.OnGameDataRead += Load;
        GameEvents.OnRestart += StopRoutines;
    }

    protected override void OnDestroy()
    {
        GameEvents.OnRestart -= StopRoutines;
        LoadEvents.OnGameDataRead -= Load;
    }

    private async void Load(GameData data)
    {
        var body = new JsonObject { ["itemListVersionHash"] = GameManager.Instance.Config.BuildVersion };
        foreach (var part in m_Parts) body[part] = true;
        var reply = await ExternalCommunicationManager.Instance.Call("v1.0/item/get-items.json", body);
        if (reply.IsAnswered) Run(TellGroups());
    }

    private static IEnumerator TellGroups()
    {
        foreach (var group in m_Groups)
        {
            yield return new Seconds(PAUSE_FOR_PICTURES);
            LoadEvents.OnLoadPercentageIncreased.Raise(group);
        }
        ItemEvents.OnAllItemsLoaded.Raise();
    }
}
