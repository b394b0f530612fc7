using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>The merchant's receipts.</summary>
internal static class OrderLetters
{
    /// <summary>The key of the number of the last receipt that the player has been shown.</summary>
    private const string SHOWN = "receipt_shown";

    public static void AddTo(ServerNotices notices) => notices.Kinds[ShopNotices.PAYMENT] = static notice => new Notification
    {
        ID = ServerNotices.NameOf(notice),
        FireTime = notice.Time,
        IsInBox = true,
        Title = Text.Key("PURCHASE_SUCCESSFUL_TITLE", ("ORDER_ID", $"{notice.User.OrderId}")),
        Message = Describe(notice),
        Icon = size => new Image(notice.Request.Gift is { } first ? PictureOf(first) : "icons/play_money") { Size = new Vector2(size * 0.9f) },
        Buttons = notice.User.ReceiptUrl.Length > 0 ? [] : [new(Text.Key("OK"), "ui/btn_blue_small", () => ServerNotices.Instance.PutAway(notice))],
        Extra = notice.User.ReceiptUrl.Length == 0 ? null
            : new(Text.Key("DOWNLOAD_RECEIPT"), "ui/btn_blue_small", () => ApplicationManager.Instance.OpenUrl(notice.User.ReceiptUrl)),
        PutAway = () => _ = ServerNotices.Instance.PutAway(notice),
        // The server keeps the receipt for some days, but it is news only once.
        Shown = notice.Id <= SaveAndLoadProxy.Instance.LoadInt(SHOWN, -1),
        WhenGone = () => SaveAndLoadProxy.Instance.SaveInt(SHOWN, notice.Id),
    };

    /// <summary>Returns what was bought, and for how much. Older receipts contain no price.</summary>
    private static Text Describe(Notice notice) => notice is { User.Cents: > 0, Request.Gift: { } first }
        ? Text.Key(
            "GOODS_FOR_PRICE",
            ("GOODS", notice.User.Title.Length > 0 ? Text.Key(notice.User.Title) : Reward.WordsOf(first)),
            ("PRICE", PlayPurse.Write(notice.User.Cents)))
        : Text.Key("PURCHASE_SUCCESSFUL_MESSAGE");

    private static string PictureOf(Protocol.Purse.Prize prize) =>
        Reward.Preview(prize).Type is var type && type == RewardType.Chips ? "icons/chips" : type.Picture;
}
