using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>Opens card packs, from the inventory and from the board.</summary>
internal static class CardPacks
{
    private static readonly Busy m_Opening = new();

    public static ItemAction Use { get; } = new(Text.Key("OPEN"), static pack => Open(pack, 1))
    {
        DoSeveral = Open,
        Most = static pack =>
            Math.Min(InventoryManager.Instance.GetInventoryAmount(pack), DataPairManager.Instance.GetInt("MAX_CARDPACKS_TO_OPEN", OpenCardPack.MOST)),
    };

    /// <summary>
    /// The player's packs, in the order in which they are opened: first the packs for newcomers, which have the highest numbers, and then
    /// the others, beginning with the best.
    /// </summary>
    public static IReadOnlyList<ItemData> Owned =>
        [.. InventoryManager.Instance.InventoryList.Where(static item => item.Type == ItemTypes.CARD_PACK).Reverse()];

    /// <summary>Opens one or more packs of the same kind, and shows their cards together.</summary>
    public static async Task Open(ItemData pack, int count)
    {
        if (m_Opening.IsOn) return;
        var (opened, isExplained) = await m_Opening.During(() => Request(pack, count));
        // The popup counts the cards up to their new number.
        if (!UserManager.Instance.Server.ReportsPurse) await InventoryManager.Instance.Refresh();
        if (opened is not null) PopupManager.Instance.Show(Show(pack, opened));
        else if (!isExplained)
            PopupManager.Instance.Show(
                new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
    }

    /// <summary>
    /// Asks the server to open the packs. Several items can belong to a kind, but the server opens packs of only one item at a time, so each
    /// item needs a request. After a failure, the remaining packs stay closed.
    /// </summary>
    /// <returns>What was in all opened packs, or null if none could be opened, and whether the player knows why.</returns>
    private static async Task<(CardPackOpened? Opened, bool IsExplained)> Request(ItemData pack, int count)
    {
        CardPackOpened? all = null;
        foreach (var item in Owned.Where(owned => owned.PackKind == pack.PackKind))
        {
            if (count <= 0) break;
            var amount = (int)Math.Min(count, InventoryManager.Instance.GetInventoryAmount(item.ItemId));
            count -= amount;
            var reply = await ExternalCommunicationManager.Instance.Ask(new OpenCardPack { ItemId = item.ItemId, AmountToOpen = amount });
            if (!reply.IsResult(out var opened) || !opened.Success) return (all, reply.IsExplained);
            all = all is null ? opened : new()
            {
                Success = true,
                AmountOpened = all.AmountOpened + opened.AmountOpened,
                Rewards = [.. all.Rewards, .. opened.Rewards],
                Spares = [.. all.Spares, .. opened.Spares],
                ChipsForSpare = Math.Max(all.ChipsForSpare, opened.ChipsForSpare),
            };
        }
        return (all, false);
    }

    private static OpenedPacks Show(ItemData pack, CardPackOpened opened)
    {
        var paid = opened.ChipsForSpare * opened.Spares.Sum(static card => card.Amount);
        return new(pack, opened.AmountOpened, CardsIn(opened), paid > 0 ? Reward.Of(Prize.Chips(paid), default) : null);
    }

    /// <summary>
    /// Returns the drawn cards, grouped by street in the order of the board. Cards that the game doesn't know are left out.
    /// </summary>
    private static IReadOnlyList<DrawnCard> CardsIn(CardPackOpened opened) =>
    [
        .. opened.Rewards.Concat(opened.Spares).GroupBy(static card => card.Value, static card => card.Amount).OrderBy(static street => street.Key)
            .Select(static street => (Item: ItemManager.Instance.GetItemData(street.Key), Amount: street.Sum()))
            .Where(static street => street.Item is not null)
            .Select(street => DrawnCard.Of(street.Item!, street.Amount) with
            {
                Spares = opened.Spares.Where(card => card.Value == street.Item!.ItemId).Sum(static card => card.Amount),
                Worth = opened.ChipsForSpare,
            }),
    ];
}
