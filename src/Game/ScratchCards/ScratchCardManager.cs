using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>Spends coins on cards. What a card brings is the player's before he scratches it.</summary>
public sealed class ScratchCardManager : PlayerManager<ScratchCardManager>
{
    private const string SCRATCH_CARDS_AVAILABLE = "SCRATCH_CARDS_AVAILABLE";

    public static bool IsAvailable => DataPairManager.Instance.GetBool(SCRATCH_CARDS_AVAILABLE);

    /// <summary>The coins, from the plainest on.</summary>
    public static IReadOnlyList<ItemData> Coins => [.. ItemManager.Instance.ItemList.Where(static item => item.Type == ItemTypes.SCRATCH_COIN).OrderBy(static item => item.ItemId)];

    /// <summary>How a coin and its card look.</summary>
    public static string LookOf(ItemData coin) => coin.ImageUrl[(coin.ImageUrl.LastIndexOf('_') + 1)..];

    public static ShopProduct? ProductOf(ItemData coin) =>
        ShopManager.Instance.GetProductList(ShopProductCurrencyType.ScratchCoin).FirstOrDefault(product => product.Contents.Any(prize => prize is { Type: Prize.ITEM } && prize.Value == coin.ItemId));

    /// <summary>Spends one and shows the card. Nothing is taken when that fails, and the player is told.</summary>
    public async Task Use(ItemData coin)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new UseScratchCoin { ItemId = coin.ItemId });
        if (IsDestroyed || !reply.IsResult(out var used)) return;
        if (used.Success && used.ScratchedCards.Count > 0) PopupManager.Instance.Show(new ScratchCardOpening(coin, used, Reward.Of(Prize.Chips(WonBy(used)), default)));
        else PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("SCRATCH_FAILED_TITLE"), Message = Text.Key("SCRATCH_FAILED_MESSAGE") });
    }

    private static long WonBy(ScratchCoinUsed used) => used.ScratchedCards.SelectMany(static card => card.LuckyNumbers).Sum(static lucky => lucky.Prize?.Value ?? 0);
}
