using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Social;

namespace Quillfern.Server.Items;

/// <summary>
/// All kinds of items, and who owns them. Other features give and take items through the purse: <c>Purse.Give(player, Prize.Item(id))</c>.
/// </summary>
public sealed class ItemsFeature : Feature
{
    /// <summary>The event during which the items of firefly weeks are sold.</summary>
    internal const string FIREFLIES = "fireflies";

    /// <summary>Seconds after the end of a firefly week in which its items can still be bought, since the request may take a while.</summary>
    private const int GRACE = 60;

    private readonly Services m_Services;
    private readonly ItemStore m_Store;
    private readonly ChestOpener m_Opener;
    private readonly Faces m_Faces;

    /// <summary>Players whose items have changed since their game last received them.</summary>
    private readonly HashSet<int> m_Changed = [];

    public ItemsFeature(Services services)
    {
        m_Services = services;
        m_Store = new(services.Database);
        m_Opener = new(services, this);
        m_Faces = new(services, this);
    }

    public override string Name => "items";

    public override IReadOnlyList<string> Storage => [.. ItemStore.Storage, Faces.STORAGE, ChestOpener.STORAGE];

    public ItemCatalogue Catalogue { get; } = new();

    /// <summary>
    /// Functions that use an item, by the item's tag, appearance type or type. They return false if the item can't be used now. If they
    /// return true, the player loses the item, provided that it is a consumable.
    /// </summary>
    public Dictionary<string, Func<CommandCall, ItemData, bool>> Uses { get; } = [];

    /// <summary>Raised with the amount when a player has received an item, within the same transaction.</summary>
    public event Action<int, ItemData, int>? Gained;

    public long AmountOf(int player, int id) => m_Store.AmountOf(player, id);

    /// <summary>Gives an item to a player who has too few of it, at their first log-in of the day.</summary>
    /// <param name="ration">The name under which the player's rations record the gift.</param>
    /// <param name="enough">Players who own at least this many get nothing.</param>
    public void BringDaily(int player, string ration, int id, int enough)
    {
        if (m_Services.Rations.TryTake(player, ration) && AmountOf(player, id) < enough) m_Services.Purse.Give(player, Prize.Item(id));
    }

    /// <summary>Whether the player owns the item, or it belongs to everybody.</summary>
    public bool Owns(int player, int id) => Catalogue.Find(id) is { IsEverybodys: true } || AmountOf(player, id) > 0;

    public override void Begin()
    {
        m_Services.Purse.Kinds[Prize.ITEM] = new(Give, Charge);
        m_Services.Get<SocialFeature>()?.People.FaceOf = m_Faces.Of;
        m_Services.Purse.Levelled += m_Faces.ShowLevel;
        m_Services.Schedule.Plan(FIREFLIES, Rhythms.Monthly(7, day: 15));
    }

    /// <summary>Gives the player the contents of a chest, and returns them. The player needn't own the chest.</summary>
    public IReadOnlyList<Prize> Unpack(int player, int chest) =>
        m_Opener.Unpack(player, Catalogue.Find(chest) ?? throw new ArgumentException($"There is no item {chest}."));

    /// <summary>
    /// Gives the player a chest that they have claimed. Clients either let the server open it with the claim, or open it themselves.
    /// </summary>
    /// <returns>The contents; null if the chest is still closed.</returns>
    public IReadOnlyList<Prize>? GiveChest(int player, int chest, bool isOpened)
    {
        if (isOpened) return Unpack(player, chest);
        m_Services.Purse.Give(player, Prize.Item(chest));
        return null;
    }

    public override void AddTo(Commands commands)
    {
        commands.On<GetItems, ItemsResult>((call, request) => new()
        {
            ItemList = request.FetchItemList ? m_Opener.DescribeItems(call.Player.Id) : null,
            Inventory = request.FetchInventory ? m_Store.Of(call.Player.Id) : null,
            Number = m_Services.Purse.Of(call.PlayerId).Number,
        });
        commands.On<BuyItem, ItemBought>((call, request) => Buy(call.Player.Id, request.ItemId, request.Price));
        commands.On<OpenChest, ChestOpened>(m_Opener.Open);
        commands.On<SelectAvatar, AvatarSelected>(m_Faces.Select);
        commands.On<UseItem, ItemUsed>((call, request) => request.ItemIds is [var id] && Use(call, id)
            ? new ItemUsed { Result = true }
            : throw new Refusal(UseItem.REFUSED, "This item can't be used now.", "CONSUME_ITEM_FAILED_MESSAGE"));
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        m_Opener.SetUnit(player);
        gameData[TagData.LIST] = Catalogue.TagList();
        m_Faces.Show(player.Id, gameData);
    }

    /// <summary>
    /// Adds the player's face, and their items of the type "appearance", such as faces, rings and emoticons. Other players may see these,
    /// but no other items.
    /// </summary>
    public override void Describe(int player, JsonObject profile)
    {
        m_Faces.Show(player, profile);
        profile[OwnedItem.LIST] = new JsonArray(
        [
            .. m_Store.Of(player).Where(owned => Catalogue.Find(owned.ItemId)?.Type == ItemTypes.APPEARANCE)
                .Select(static owned => owned.ToJson()),
        ]);
    }

    public override void Introduce(PokerPlayerData seated)
    {
        var face = m_Faces.Of(seated.UserID);
        (seated.UserAvatarID, seated.UserAvatarURL) = (face.ItemId, face.ImageUrl);
    }

    public override void AddChangedItems(CommandCall call)
    {
        if (m_Changed.Remove(call.PlayerId)) call.First.Add(Result.Of(InventoryOf<ItemsChanged>(call.PlayerId)));
    }

    public override void CatchUp(CommandCall call)
    {
        call.Others.Add(Result.Of(InventoryOf<ItemsResult>(call.PlayerId)));
        m_Faces.CatchUp(call.PlayerId);
    }

    public override void Audit(int player, JsonObject ledger) =>
        ledger["items"] = new JsonObject(m_Store.Of(player).Select(static owned => KeyValuePair.Create($"{owned.ItemId}", (JsonNode?)owned.Amount)));

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "draw") return null;
        m_Opener.Next = [.. order.Objects("rewards").Select(HttpRecord.Read<Prize>)];
        return [];
    }

    private T InventoryOf<T>(int player) where T : ItemsResult, new() =>
        new() { Inventory = m_Store.Of(player), Number = m_Services.Purse.Of(player).Number };

    private bool Use(CommandCall call, int id)
    {
        var player = call.Player.Id;
        if (Catalogue.Find(id) is not { } item || !Owns(player, id)) return false;
        var use = item.TagNames.Append(item.AppearanceType).Append(item.Type).Select(Uses.GetValueOrDefault).FirstOrDefault(static use => use is not null);
        if (use is null || !use(call, item)) return false;
        return item.Type != ItemTypes.CONSUMABLE || m_Services.Purse.TryTake(player, Prize.Item(id));
    }

    /// <param name="price">The price that the player has seen. 0 if the game didn't send it.</param>
    private ItemBought Buy(int player, int id, int price)
    {
        if (Catalogue.Find(id) is not { ShopActive: true } item || item.HasTag(ItemTags.NON_CONSUMABLE) && Owns(player, id)) return new();
        if (item.HasTag(ItemTags.FIREFLY_WEEK) && m_Services.Schedule.Now(FIREFLIES, GRACE) is null) return new();
        if (price != 0 && price != item.ShopPriceValue || !m_Services.Purse.TryTake(player, item.Price)) return new();
        m_Services.Purse.Give(player, Prize.Item(id));
        return new() { IsDone = true, Bought = new() { ItemId = id, Amount = 1 } };
    }

    private void Give(int player, Prize prize)
    {
        var item = Catalogue.Find(prize.Value) ?? throw new ArgumentException($"There is no item {prize.Value}.");
        if (prize.Amount == 0 || item.HasTag(ItemTags.NON_CONSUMABLE) && Owns(player, item.ItemId)) return;
        var amount = item.HasTag(ItemTags.NON_CONSUMABLE) ? 1 : prize.Amount;
        m_Store.Add(player, item.ItemId, amount);
        Gained?.Invoke(player, item, amount);
        ReportChange(player);
    }

    private bool Charge(int player, Prize price)
    {
        if (!m_Store.TryTake(player, (int)price.Value, price.Amount)) return false;
        ReportChange(player);
        return true;
    }

    /// <summary>
    /// Makes sure that the player's game learns that their items have changed. If a command has caused the change, the answer includes the
    /// new inventory. Otherwise the game is asked to fetch the inventory.
    /// </summary>
    private void ReportChange(int player)
    {
        m_Changed.Add(player);
        m_Services.Database.Afterwards(() =>
        {
            if (m_Changed.Remove(player)) m_Services.Get<SocialFeature>()?.Line.Send(player, ItemCommands.ON_INVENTORY_CHANGED, new EmptyRecord());
        });
    }
}
