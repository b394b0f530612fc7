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
        Most = static () => DataPairManager.Instance.GetInt("MAX_CARDPACKS_TO_OPEN", OpenCardPack.MOST),
    };

    /// <summary>Packs that the player has, of which the last is opened first: those for newcomers are his best.</summary>
    public static IReadOnlyList<ItemData> Owned => [.. InventoryManager.Instance.InventoryList.Where(static item => item.Type == ItemTypes.CARD_PACK).Reverse()];

    public static async Task Open(ItemData pack, int count)
    {
        if (m_Opening.IsOn) return;
        var reply = await m_Opening.During(() => ExternalCommunicationManager.Instance.Ask(new OpenCardPack { ItemId = pack.ItemId, AmountToOpen = count }));
        if (reply.IsResult(out var opened) && opened.Success) PopupManager.Instance.Show(Show(pack, opened));
        else if (!reply.HasToldWhy)
            PopupManager.Instance.Show(new ErrorMessagePopupParams { Title = Text.Key("CONSUME_ITEM_FAILED_TITLE"), Message = Text.Key("CONSUME_ITEM_FAILED_MESSAGE") });
    }

    private static OpenedPacks Show(ItemData pack, CardPackOpened opened)
    {
        var spares = CardsOf(opened.Spares).Select(card => card with { Worth = opened.ChipsForSpare });
        var paid = opened.ChipsForSpare * opened.Spares.Sum(static card => card.Amount);
        return new(pack, opened.AmountOpened, [.. CardsOf(opened.Rewards), .. spares], paid > 0 ? Reward.Of(Prize.Chips(paid), default) : null);
    }

    /// <summary>What nobody knows can't be shown.</summary>
    private static IReadOnlyList<DrawnCard> CardsOf(IEnumerable<Prize> rewards) =>
    [
        .. rewards.Select(static reward => (Item: ItemManager.Instance.GetItemData(reward.Value), reward.Amount))
            .Where(static card => card.Item is not null)
            .Select(static card => DrawnCard.Of(card.Item!, card.Amount)),
    ];
}
