using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>The way from a pack to its cards, for the cupboard and for the board.</summary>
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

    /// <summary>Packs that the player has, of which the last is opened first: those for newcomers are his best.</summary>
    public static IReadOnlyList<ItemData> Owned =>
        [.. InventoryManager.Instance.InventoryList.Where(static item => item.Type == ItemTypes.CARD_PACK).Reverse()];

    /// <summary>Opens packs of the same kind. Several at once are always the same thing, since the server takes them from one.</summary>
    public static async Task Open(ItemData pack, int count)
    {
        if (m_Opening.IsOn) return;
        pack = NextOf(pack) ?? pack;
        var reply = await m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new OpenCardPack { ItemId = pack.ItemId, AmountToOpen = count }));
        if (reply.IsResult(out var opened) && opened.Success) PopupManager.Instance.Show(Show(pack, opened));
        else if (!reply.HasToldWhy)
            PopupManager.Instance.Show(
                new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
    }

    private static ItemData? NextOf(ItemData pack) => Owned.FirstOrDefault(owned => owned.PackKind == pack.PackKind);

    private static OpenedPacks Show(ItemData pack, CardPackOpened opened)
    {
        var paid = opened.ChipsForSpare * opened.Spares.Sum(static card => card.Amount);
        return new(pack, opened.AmountOpened, CardsIn(opened), paid > 0 ? Reward.Of(Prize.Chips(paid), default) : null);
    }

    /// <summary>Each street once, in the order of the board. What nobody knows can't be shown.</summary>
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
