using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Chat;

/// <summary>
/// Says an emoticon, short text or sticker. If the player doesn't own the item, offers it for sale and says it after the purchase.
/// </summary>
internal static class ChatShop
{
    private static readonly Busy m_Buying = new();

    /// <param name="pressed">The button for the item. If the item is for sale, the offer appears there.</param>
    public static void Say(MessageType type, ItemData item, Node pressed, Action<Message> send)
    {
        if (RecentItems.IsCollected(item)) Send();
        else Sell(item, pressed, Send);

        void Send() => send(new Message($"{item.ItemId}", type));
    }

    /// <summary>Shows an offer with the item's price, next to the button that was pressed.</summary>
    public static void Sell(ItemData item, Node pressed, Action bought) => ItemOffer.Show(pressed, item, () => Buy(item, bought));

    private static async void Buy(ItemData item, Action bought)
    {
        if (m_Buying.IsOn) return;
        var isForChips = item.Price.Type == Prize.CHIPS;
        var need = new OutOfCurrency(isForChips ? ShopProductCurrencyType.Chips : ShopProductCurrencyType.HalvestraMoney, item.ShopPriceValue);
        if (ShopManager.Instance.HelpOut(need)) return;
        if (need.Missing > 0)
        {
            PopupManager.Instance.Show(new MessagePopupParams
            {
                Title = Text.Key(isForChips ? "NOT_ENOUGH_CHIPS_TITLE" : "NOT_ENOUGH_HMONEY_TITLE"),
                Message = Text.Key("THIS_COSTS_X", ("AMOUNT", Amounts.Written(item.ShopPriceValue))),
            });
            return;
        }
        var reply = await m_Buying.During(() => ExternalCommunicationManager.Instance.Ask(new BuyItem { ItemId = item.ItemId, Price = item.ShopPriceValue }));
        if (reply.IsResult(out var data) && data.IsDone) bought();
        else if (!reply.IsExplained)
        {
            PopupManager.Instance.ShowSomethingWentWrong();
            // The item may have another price by now, or not be sold any more. This makes open lists show the new price or leave it out.
            _ = ItemManager.Instance.Refresh();
        }
    }
}
