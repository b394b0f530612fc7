using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Community;

/// <summary>Describes the letters that clubs send to players.</summary>
internal static class CommunityLetters
{
    public static void AddTo(ServerNotices notices)
    {
        notices.Kinds[ClubNotices.INVITE] = static notice => Of(notice, "COMMUNITY_NOTIFICATION_INVITE") with
        {
            Action = () =>
            {
                if (!PopupManager.Instance.IsPopupOpen<MessagesPopup>()) PopupManager.Instance.Show<MessagesPopup>();
                // Not every server says which club it is.
                else if (notice.User.CommunityId > 0) PopupManager.Instance.Show(new CommunityToSee(notice.User.CommunityId, Invitation: notice.Id));
            },
            Buttons =
            [
                new(Text.Key("DECLINE"), "ui/btn_naked_small", () => ServerNotices.Instance.PutAway(notice)),
                new(Text.Key("ACCEPT"), "ui/btn_green_small", () => CommunityManager.Instance.AcceptCommunityInvite(notice.Id)),
            ],
        };
        notices.Kinds[ClubNotices.APPROVED] = static notice => Of(notice, "COMMUNITY_NOTIFICATION_APPLICATION_APPROVED") with
        {
            Shown = notice.User.CommunityId is > 0 and var club && club == CommunityManager.Instance.JoinedWhileOpen,
        };
        notices.Kinds[ClubNotices.DECLINED] = static notice => Of(notice, "COMMUNITY_NOTIFICATION_APPLICATION_DECLINED");
        notices.Kinds[ClubNotices.KICKED] = static notice =>
        {
            if (notice.User.CommunityId <= 0 || notice.User.CommunityId != CommunityManager.Instance.KickedOutWhileOpen)
                return Of(notice, "COMMUNITY_NOTIFICATION_KICKED");
            _ = ServerNotices.Instance.PutAway(notice);
            return null;
        };
        notices.Kinds[ClubNotices.CHALLENGE_REWARD] = static notice => Of(notice, "COMMUNITY_CHAT_CHALLENGE_ENDED") with
        {
            Action = CommunityChallengeManager.Instance.OpenResult,
            Buttons =
            [
                new(Text.Key("SHOW_NEWS"), "ui/btn_blue_small", () =>
                {
                    _ = ServerNotices.Instance.PutAway(notice);
                    CommunityChallengeManager.Instance.OpenResult();
                }),
            ],
        };
        notices.Kinds[ClubNotices.CHEST_KEPT] = KeptChests.Describe;
    }

    /// <summary>Describes the letter to a player whom the people who run the game have removed from their club.</summary>
    public static Notification OfRemoval(CommunityData club) => new()
    {
        ID = CommunityLeaveData.REMOVAL,
        FireTime = TimeManager.Instance.ServerTime,
        IsInBox = true,
        Title = club.Name,
        Message = Text.Key("COMMUNITY_NOTIFICATION_KICKED"),
        Icon = size => new CommunityBadgeView(size * 0.86f, club.Badge),
    };

    private static Notification Of(Notice notice, string message) => new()
    {
        ID = ServerNotices.NameOf(notice),
        FireTime = notice.Time,
        IsInBox = true,
        Buttons = [new(Text.Key("OK"), "ui/btn_blue_small", () => ServerNotices.Instance.PutAway(notice))],
        Title = notice.User.CommunityName,
        Message = Text.Key(message),
        Icon = size => new CommunityBadgeView(size * 0.86f, notice.User.CommunityBadge),
    };
}
