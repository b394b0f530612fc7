using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Pictures;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Notices;

/// <summary>Describes letters with a gift. The server pays the gift when the player takes it.</summary>
internal static class GiftLetters
{
    private static readonly MessagePopupParams m_Failed = new() { Title = Text.Key("GIFT_FAILED"), Message = Text.Key("GIFT_FAILED_MESSAGE") };

    /// <summary>The chips in all letters together.</summary>
    public static long Chips => ServerNotices.Instance.Of(Notice.CUSTOM_GIFT)
        .Sum(static notice => notice.Request.Gift is { Type: Prize.CHIPS } gift ? gift.Value * gift.Amount : 0);

    public static void AddTo(ServerNotices notices)
    {
        notices.Kinds[Notice.CUSTOM_GIFT] = Describe;
        // At the start, letters arrive before the items. Only an item that isn't in the catalogue has no letter.
        notices.Kinds[Notice.FREE_GIFT] = static notice =>
            ItemManager.Instance.ItemList.Count > 0 && ItemManager.Instance.GetItemData(notice.Request.ItemId) is null ? null : Describe(notice);
    }

    private static Notification Describe(Notice notice) => new()
    {
        ID = ServerNotices.NameOf(notice),
        Importance = ImportanceLevel.High,
        FireTime = notice.Time,
        IsInBox = true,
        Title = Text.Key(notice.User.Title.Length > 0 ? notice.User.Title : "GIFT_FOR_YOU"),
        Message = Text.Key(notice.Message.Length > 0 ? notice.Message : "GIFT_FROM_VILLAGE", ("GIFT", WordsOf(notice.Request.Gift))),
        Icon = size => new Image(DownloadManager.DrawingOf(notice.Request.Picture, PictureOf(notice.Request.Gift))) { Size = new Vector2(size * 0.9f) },
        Gift = async () =>
            await ServerNotices.Instance.Accept(notice, m_Failed) && notice.Request.Gift is { } gift ? Reward.Of(gift, Text.Key("GIFT_FOR_YOU")) : null,
    };

    /// <summary>
    /// Takes the gift, which then flies to its counter or, at a table, is shown in a popup. Returns false if the gift can't be taken.
    /// </summary>
    /// <param name="picture">The node from which the gift flies.</param>
    public static async Task<bool> Claim(Notification letter, Node picture)
    {
        var from = Stage.Current.Root.ToLocal(picture.ToWorld(Vector2.Zero));
        if (letter.Gift is null || await letter.Gift() is not { } reward) return false;
        // Some tables hide the counters, so a banner shows there what the player has got.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE)
            PopupManager.Instance.Show(reward with { IsOverHand = !PopupManager.Instance.IsAPopupOpen });
        else (reward with { From = from }).Fly();
        return true;
    }

    private static Text WordsOf(Prize? gift) => gift is null ? "" : Reward.WordsOf(gift);

    private static string PictureOf(Prize? gift) => gift is not null && RewardType.Of(gift) is { IsThing: true } thing ? thing.Picture : "calendar/gift";
}
