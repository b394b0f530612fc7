using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>What can be said with a press. What the player doesn't own is offered to him, and said at once when he has bought it.</summary>
internal static class ChatShop
{
    public static void Say(MessageType type, ItemData item, Action<Message> send)
    {
        if (RecentItems.IsCollected(item)) Send();
        else Offer(item, "BUY_CHAT_ITEM_FOR", Send);

        void Send() => send(new Message($"{item.ItemId}", type));
    }

    /// <summary>Sells it for the collection: nobody hears of it.</summary>
    public static void Sell(ItemData item, Action bought) => Offer(item, "BUY_COLLECTION_ITEM_FOR", bought);

    private static void Offer(ItemData item, string question, Action bought)
    {
        if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, item.ShopPriceValue))) return;
        else if (UserManager.Instance.Information.HalvestraMoney < item.ShopPriceValue) PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_HMONEY_TITLE"),
            Message = Text.Key("NOT_ENOUGH_HMONEY_MESSAGE", ("AMOUNT", PriceOf(item))),
        });
        else PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("BUY_CHAT_ITEM"),
            Message = Text.Key(question, ("NAME", Text.Key(item.LanguageKeyName)), ("AMOUNT", PriceOf(item))),
            NoText = Text.Key("NOT_NOW"),
            YesText = Text.Key("BUY"),
            YesAction = () => Buy(item, bought),
        });
    }

    private static string PriceOf(ItemData item) => Amounts.StringFormatCurrencyWithoutSymbol(item.ShopPriceValue);

    private static async void Buy(ItemData item, Action bought)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new BuyItem { ItemId = item.ItemId });
        if (reply.IsResult(out var told) && told.IsDone) bought();
    }
}
