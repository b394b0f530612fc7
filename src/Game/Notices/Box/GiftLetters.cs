using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Notices;

/// <summary>Describes letters with a gift. The server pays the gift when the player takes it.</summary>
internal static class GiftLetters
{
    private static readonly MessagePopupParams m_Failed = new() { Title = Text.Key("GIFT_FAILED"), Message = Text.Key("GIFT_FAILED_MESSAGE") };

    /// <summary>The chips in all letters together.</summary>
    public static long Chips => ServerNotices.Instance.Of(Notice.CUSTOM_GIFT)
        .Sum(static notice => notice.Request.Gift is { Type: Prize.CHIPS } gift ? gift.Value : 0);

    public static void AddTo(ServerNotices notices)
    {
        foreach (var kind in (string[])[Notice.CUSTOM_GIFT, Notice.SPECIAL_GIFT, Notice.STABILITY_GIFT]) notices.Kinds[kind] = notice => Describe(notice, kind);
    }

    /// <param name="reason">Why the player gets the gift: a type of letters with gifts, or empty.</param>
    public static Notification Describe(Notice notice, string reason) => new()
    {
        ID = ServerNotices.NameOf(notice),
        Importance = ImportanceLevel.High,
        FireTime = notice.Time,
        IsInBox = true,
        Title = Text.Key(notice.User.Title.Length > 0 ? notice.User.Title : reason switch
        {
            Notice.SPECIAL_GIFT => "SPECIAL_GIFT",
            Notice.STABILITY_GIFT => "STABILITY_GIFT",
            _ => "GIFT_FOR_YOU",
        }),
        Message = Text.Key(
            notice.Message.Length > 0 ? notice.Message : "GIFT_FROM_VILLAGE",
            ("GIFT", WordsOf(notice.Request.Gift)),
            ("AMOUNT", AmountOf(notice.Request.Gift)),
            // Letters can arrive before the items that they name.
            ("ITEM", Text.MarkedBy(() => notice.Request.Gift is { } gift ? RewardType.Of(gift).Name.Value : ""))),
        Icon = size => new Image(DownloadManager.DrawingOf(notice.Request.Picture, PictureOf(notice.Request.Gift))) { Size = new Vector2(size * 0.9f) },
        Gift = async () =>
            await ServerNotices.Instance.Accept(notice, m_Failed) && notice.Request.Gift is { } gift ? Reward.Of(gift, Text.Key("GIFT_FOR_YOU")) : null,
    };

    /// <summary>Takes the gift, and shows it in a popup. Returns false if the gift can't be taken.</summary>
    /// <param name="isInBox">Whether the player takes the gift in the letter box, where there may be more. They may close it before the answer.</param>
    public static async Task<bool> Claim(Notification letter, bool isInBox)
    {
        if (letter.Gift is null || await letter.Gift() is not { } reward) return false;
        PopupManager.Instance.Show(reward with
        {
            IsOverHand = PopupManager.Instance.IsTableInSight,
            LeavesWindow = isInBox,
        });
        return true;
    }

    /// <summary>Names the gift. Long amounts are shortened.</summary>
    private static Text WordsOf(Prize? gift) => gift switch
    {
        null => "",
        { Type: Prize.CHIPS or Prize.BOARD_MONEY } => Text.Key(RewardType.Of(gift).Counted ?? "", ("AMOUNT", AmountOf(gift))),
        _ => Reward.WordsOf(gift),
    };

    private static Text AmountOf(Prize? gift) => gift switch
    {
        null => "",
        { Type: Prize.CHIPS or Prize.BOARD_MONEY } => Amounts.FormatNumber(gift.Value),
        _ => Amounts.Written(gift.Amount),
    };

    private static string PictureOf(Prize? gift) => gift is not null && RewardType.Of(gift) is { IsThing: true } thing ? thing.Picture : "calendar/gift";
}
