using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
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
        Most = static pack => NextOf(pack) is { } next
            ? Math.Min(InventoryManager.Instance.GetInventoryAmount(next.ItemId), DataPairManager.Instance.GetInt("MAX_CARDPACKS_TO_OPEN", OpenCardPack.MOST))
            : 0,
    };

    /// <summary>
    /// The player's packs, in the order in which they are opened: first the packs for newcomers, which have the highest numbers, and then
    /// the others, beginning with the best.
    /// </summary>
    public static IReadOnlyList<ItemData> Owned =>
        [.. InventoryManager.Instance.InventoryList.Where(static item => item.Type == ItemTypes.CARD_PACK).Reverse()];

    /// <summary>
    /// Opens one or more packs of the same kind. Several items can belong to a kind, but the server opens packs of only one item at a time.
    /// So this first chooses the item.
    /// </summary>
    public static async Task Open(ItemData pack, int count)
    {
        if (m_Opening.IsOn) return;
        pack = NextOf(pack) ?? pack;
        var reply = await m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new OpenCardPack { ItemId = pack.ItemId, AmountToOpen = count }));
        // The popup counts the cards up to their new number, which other servers don't report by themselves.
        if (!Wallet.Instance.IsReported) await InventoryManager.Instance.Refresh();
        if (reply.IsResult(out var opened) && opened.Success) PopupManager.Instance.Show(Show(pack, opened));
        else if (!reply.IsExplained)
            PopupManager.Instance.Show(
                new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
    }

    private static ItemData? NextOf(ItemData pack) => Owned.FirstOrDefault(owned => owned.PackKind == pack.PackKind);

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
