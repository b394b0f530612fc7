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
        if (RecentItems.IsCollected(item)) send(new Message($"{item.ItemId}", type));
        else if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, item.ShopPriceValue))) return;
        else if (UserManager.Instance.Information.HalvestraMoney < item.ShopPriceValue) PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_HMONEY_TITLE"),
            Message = Text.Key("NOT_ENOUGH_HMONEY_MESSAGE", ("AMOUNT", PriceOf(item))),
        });
        else PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("BUY_CHAT_ITEM"),
            Message = Text.Key("BUY_CHAT_ITEM_FOR", ("NAME", Text.Key(item.LanguageKeyName)), ("AMOUNT", PriceOf(item))),
            NoText = Text.Key("NOT_NOW"),
            YesText = Text.Key("BUY"),
            YesAction = () => Buy(type, item, send),
        });
    }

    private static string PriceOf(ItemData item) => Amounts.StringFormatCurrencyWithoutSymbol(item.ShopPriceValue);

    private static async void Buy(MessageType type, ItemData item, Action<Message> send)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new BuyItem { ItemId = item.ItemId });
        if (reply.IsResult(out var bought) && bought.IsDone) send(new Message($"{item.ItemId}", type));
    }
}
