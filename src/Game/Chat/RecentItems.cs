using Quillfern.Engine;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>
/// The emoticons, short texts and stickers that can be said, also those that the player still has to buy. Those that they used last come
/// first.
/// </summary>
public sealed class RecentItems : PlayerManager<RecentItems>
{
    private const string SAVE_KEY = "recently_used_messages_";

    private static readonly Dictionary<MessageType, int> m_Most = new() { [MessageType.Emoticon] = 6, [MessageType.ShortText] = 3, [MessageType.Sticker] = 4 };

    private readonly Dictionary<MessageType, List<int>> m_Recent = [];

    /// <summary>Index of the page that was open last, among emoticons, short texts and stickers.</summary>
    public int LastPage { get; set; }

    /// <summary>Raised when the player has said an item, which may change the order.</summary>
    public readonly Event Changed = new();

    /// <summary>
    /// Whether the player can say the item without buying it. Each use of a sticker takes one, so the player needs at least one.
    /// </summary>
    public static bool IsCollected(ItemData item) =>
        item.HasTag(ItemTags.CHAT_STICKER) ? InventoryManager.Instance.GetInventoryAmount(item) > 0 : InventoryManager.Instance.IsItemOwned(item.ItemId);

    public void Add(MessageType type, int itemId)
    {
        var used = RecentOf(type);
        used.Remove(itemId);
        used.Insert(0, itemId);
        if (used.Count > m_Most[type]) used.RemoveAt(used.Count - 1);
        Save(type);
        RemoveUsedUp();
        Changed.Raise();
    }

    /// <summary>
    /// Returns all items of a type that the player owns or that are offered now: first those that the player used last, then those with the
    /// given tag, and then the others, beginning with those that the player owns.
    /// </summary>
    public IReadOnlyList<ItemData> GetAll(MessageType type, string tag = "") =>
    [
        .. Of(type).Where(static item => IsCollected(item) || item.ShopPriceValue > 0 && item.IsVisibleAt(TimeManager.Instance.GetLongServerTimeSeconds()))
            .OrderBy(item => PlaceOf(type, item)).ThenByDescending(item => tag.Length > 0 && item.HasTag(tag))
            .ThenByDescending(IsCollected).ThenBy(item => type == MessageType.Sticker ? item.ShopPriceValue : 0).ThenBy(static item => item.ItemId),
    ];

    protected override void OnCreate() => Hear(InventoryEvents.OnInventoryUpdated, RemoveUsedUp);

    /// <summary>Removes the stickers of which the player has none left, so that they don't come first when the player gets new ones.</summary>
    private void RemoveUsedUp()
    {
        if (RecentOf(MessageType.Sticker).RemoveAll(static sticker => InventoryManager.Instance.GetInventoryAmount(sticker) == 0) > 0)
            Save(MessageType.Sticker);
    }

    private void Save(MessageType type) => SaveAndLoadProxy.Instance.Save(SAVE_KEY + type, string.Join(' ', RecentOf(type)));

    private static IReadOnlyList<ItemData> Of(MessageType type) => type switch
    {
        MessageType.Emoticon => ItemManager.Instance.GetAllItemsByAppearanceType(AppearanceTypes.EMOTICON),
        MessageType.ShortText => ItemManager.Instance.GetAllItemsByAppearanceType(AppearanceTypes.CHAT_TEXT),
        MessageType.Sticker => ItemManager.Instance.GetAllItemsByTag(ItemTags.CHAT_STICKER),
        _ => [],
    };

    private List<int> RecentOf(MessageType type)
    {
        if (m_Recent.TryGetValue(type, out var used)) return used;
        var stored = SaveAndLoadProxy.Instance.Load(SAVE_KEY + type).Split(' ');
        return m_Recent[type] = [.. stored.Select(static id => int.TryParse(id, out var number) ? number : 0).Where(static id => id > 0)];
    }

    private int PlaceOf(MessageType type, ItemData item) => RecentOf(type).IndexOf(item.ItemId) is >= 0 and var place ? place : int.MaxValue;
}
