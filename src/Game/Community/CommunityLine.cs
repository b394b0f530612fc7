using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Community;

/// <summary>
/// Handles the server's messages about the player's club, and its answers to the player's requests. If a request has failed, shows the
/// reason. Changes in the club are ignored until the club's full data has arrived.
/// </summary>
internal sealed class CommunityLine
{
    private readonly CommunityManager m_Manager;

    /// <summary>Whether the club opens as soon as its data has arrived, because the player has just joined it.</summary>
    private bool m_ShowsClub;

    /// <summary>
    /// Whether a message then says that the club has let the player in. They may have been looking at something else when it opened.
    /// </summary>
    private bool m_WasLetIn;

    public CommunityLine(CommunityManager manager)
    {
        m_Manager = manager;
        Hear<PlayerStatusUpdate>(PlayerStatusUpdate.NAME, Apply);
        Hear<CommunityInitData>(CommunityCommands.INIT, Open);
        Hear<EmptyRecord>(CommunityCommands.ROOM_FAILED, _ => HandleExit());
        Hear<CommunityCreateData>(CommunityCommands.CREATED, answer =>
        {
            if (answer.IsDone) Drafts.Instance.End<CommunityPlan>();
            Enter(answer, "COMMUNITY_CREATION_FAILED");
        });
        Hear<CommunityBaseData>(CommunityCommands.JOINED, answer =>
        {
            Enter(answer, "COMMUNITY_JOIN_FAILED");
            if (!answer.IsDone) CommunityEvents.OnNotTakenIn.Raise();
        });
        Hear<CommunityAcceptInviteData>(CommunityCommands.INVITE_ACCEPTED, answer =>
        {
            // Not every server withdraws the invitation by itself.
            if (answer.IsDone && ServerNotices.Instance.All.FirstOrDefault(letter => letter.Id == answer.NotificationId) is { } invitation)
                _ = ServerNotices.Instance.PutAway(invitation);
            Enter(answer, answer.Reason switch
            {
                CommunityRefusal.IN_A_CLUB or CommunityRefusal.MEMBER_HERE => "ALREADY_IN_A_COMMUNITY",
                CommunityRefusal.FULL => "COMMUNITY_JOIN_FAILED",
                _ => "COMMUNITY_ACCEPT_INVITE_FAILED_MESSAGE",
            });
            if (!answer.IsDone) CommunityEvents.OnNotTakenIn.Raise();
        });
        Hear<CommunityBaseData>(CommunityCommands.APPLIED, Apply);
        Hear<CommunityBaseData>(CommunityCommands.REVOKED, answer => Finish(answer, "COMMUNITY_FAILED", () => manager.AppliedCommunityId = -1));
        Hear<CommunityApplicationResponseData>(CommunityCommands.APPLICATION_ANSWERED, HandleAnswer);
        Hear<CommunitySendInviteData>(CommunityCommands.INVITED, static answer =>
            ShowMessage(
                answer.IsDone ? "COMMUNITY_INVITE_SENT_TITLE" : "COMMUNITY_INVITE_FAILED_TITLE",
                answer.IsDone ? "COMMUNITY_INVITE_SENT_MESSAGE" : "COMMUNITY_INVITE_FAILED_MESSAGE"));

        InClub<CommunityEditData>(
            CommunityCommands.EDITED,
            (club, answer) => Finish(answer, "COMMUNITY_FAILED", () => manager.Apply(answer.Community ?? club)));
        InClub<CommunitySetBadgeData>(CommunityCommands.BADGE_SET, static (club, answer) =>
        {
            answer.IsDone &= answer.Badge is not null;
            Finish(answer, "COMMUNITY_BADGE_FAILED", () => club.Badge = answer.Badge!);
        });
        InClub<CommunityHandleApplicationData>(CommunityCommands.APPLICATION_HANDLED, static (club, answer) =>
            Finish(answer, "COMMUNITY_CANT_HANDLE_APPLICATION", () =>
            {
                if (answer.Member is { } member) club.UpdateMember(member);
            }));
        Hear<CommunityMemberUpdateData>(CommunityCommands.MEMBER_UPDATED, Update);
        InClub<CommunityTrophyUpdate>(CommunityCommands.TROPHIES_UPDATED, static (club, data) => club.Trophies = data.Community.Trophies);
        InClub<CommunityLeaveData>(CommunityCommands.LEFT, (club, answer) =>
        {
            if (answer.Name == CommunityLeaveData.REMOVAL) HandleRemoval(club, answer.UserId);
            else Finish(answer, "COMMUNITY_LEAVE_FAILED_TITLE", () => Remove(club, answer.UserId));
        });
        InClub<CommunityKickMemberData>(CommunityCommands.KICKED, (club, answer) => Finish(answer, "COMMUNITY_FAILED", () => HandleKick(club, answer.UserId)));
        InClub<CommunityChangeRankData>(CommunityCommands.RANK_CHANGED, static (club, answer) => Finish(answer, "COMMUNITY_FAILED", () =>
        {
            foreach (var changed in answer.UpdatedRanks) club.GetMember(changed.UserId)?.Rank = changed.UserRank;
        }));
    }

    private static int User => (int)UserManager.Instance.Information.UserID;

    private static void Hear<T>(string command, Action<T> take) where T : SocketRecord, new() => SocialLayerManager.Instance.Listen(command, take);

    private void InClub<T>(string command, Action<CommunityData, T> take) where T : SocketRecord, new() => Hear<T>(command, data =>
    {
        if (m_Manager.UserCommunity is not { } club) return;
        take(club, data);
        CommunityEvents.OnCommunityUpdated.Raise();
    });

    /// <summary>
    /// Applies the player's current club. The server sends this message with each new connection, too, since the player may have missed
    /// changes while the connection was lost.
    /// </summary>
    private void Apply(PlayerStatusUpdate update)
    {
        if (update.removeUser || update.userUpdateList.Find(static user => user.userId == User) is not { } own) return;
        m_Manager.AppliedCommunityId = own.appliedTeamId > 0 ? own.appliedTeamId : -1;
        if (own.teamId == 0) return;
        if (own.teamId < 0)
        {
            HandleExit();
            return;
        }
        // If the club let the player in while the connection was lost, no other message closes the popups for players without a club.
        if (own.teamId != m_Manager.CommunityID) m_ShowsClub = CommunityPopups.IsAnyOpen;
        m_Manager.Enter(own.teamId);
    }

    private void Open(CommunityInitData data)
    {
        m_Manager.Apply(data.Community);
        ShowClub();
    }

    private void ShowClub()
    {
        if (!m_ShowsClub || !m_Manager.UserInCommunity) return;
        m_ShowsClub = false;
        CommunityPopups.HideAll();
        PopupManager.Instance.Show(new CommunityToSee());
        if (m_WasLetIn)
            PopupManager.Instance.ShowMessage(m_Manager.UserCommunity!.Name, Text.Key("COMMUNITY_NOTIFICATION_APPLICATION_APPROVED"));
    }

    private void Enter(CommunityBaseData answer, string failed) => Finish(answer, failed, () => Enter(answer.CommunityId));

    private void Enter(int club, bool wasLetIn = false)
    {
        m_WasLetIn = wasLetIn;
        // The club's popup would cover the player's cards, so at a table it only opens in place of another popup about clubs.
        m_ShowsClub = PopupManager.Instance.TableOnScreen is null || CommunityPopups.IsAnyOpen;
        m_Manager.JoinedWhileOpen = m_ShowsClub ? club : 0;
        m_Manager.AppliedCommunityId = -1;
        m_Manager.Enter(club);
        // Usually, the club's data arrives later, and the popup opens then. After a reconnection, the data may be here already.
        ShowClub();
    }

    /// <summary>Updates a member. If only the member's points have changed, as after most hands, the club's popup isn't rebuilt.</summary>
    private void Update(CommunityMemberUpdateData data)
    {
        if (m_Manager.UserCommunity is not { } club) return;
        var known = club.GetMember(data.Member.UserId);
        m_Manager.ReportFace(data.Member);
        club.UpdateMember(data.Member);
        if (data.ChallengeId > 0)
        {
            CommunityChallengeManager.Instance.Apply(data);
            return;
        }
        // The player's own points are reported where they earn them.
        if (known is not null && known.UserId != User) CommunityChallengeManager.Instance.Add(data.Member.Contribution - known.Contribution, isOwn: false);
        CommunityEvents.OnCommunityUpdated.Raise();
    }

    private void Apply(CommunityBaseData answer)
    {
        Finish(answer, "COMMUNITY_APPLY_FAIL", () =>
        {
            m_Manager.AppliedCommunityId = answer.CommunityId;
            PopupManager.Instance.Show(new MessagePopupParams
            {
                Title = Text.Key("COMMUNITY_APPLY_SUCCESS"),
                Message = Text.Key("COMMUNITY_APPLY_SUCCESS_MESSAGE"),
                ClosesWith = CommunityEvents.OnCommunityApplied,
            });
        });
        if (!answer.IsDone) CommunityEvents.OnNotTakenIn.Raise();
    }

    private void HandleAnswer(CommunityApplicationResponseData answer)
    {
        if (answer.IsAccepted) Enter(answer.CommunityId, wasLetIn: true);
        else m_Manager.AppliedCommunityId = -1;
    }

    private void Remove(CommunityData club, int userId)
    {
        club.RemoveMember(userId);
        if (userId == User) HandleExit();
    }

    /// <summary>
    /// Removes a member whom the people who run the game have removed. The server writes no letter about it, so the game does if it is the
    /// player.
    /// </summary>
    private void HandleRemoval(CommunityData club, int userId)
    {
        if (userId == User) NotificationManager.Instance.EnqueueNotification(CommunityLetters.OfRemoval(club));
        Remove(club, userId);
    }

    /// <summary>
    /// Removes a member who was kicked out. If that member is the player and the club's popup is open, a message explains it immediately.
    /// Otherwise, the player finds a letter about it.
    /// </summary>
    private void HandleKick(CommunityData club, int userId)
    {
        var isSeen = userId == User && PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>();
        Remove(club, userId);
        if (!isSeen) return;
        m_Manager.KickedOutWhileOpen = club.CommunityId;
        PopupManager.Instance.ShowMessage(club.Name, Text.Key("COMMUNITY_JOIN_FAILED_KICKED_MESSAGE"));
    }

    /// <summary>
    /// Handles the end of the player's membership. If the club's popup is open, the popup for players without a club replaces it.
    /// </summary>
    private void HandleExit()
    {
        if (m_Manager.CommunityID <= 0) return;
        var wasInside = PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>();
        CommunityPopups.HideAll();
        m_Manager.Enter(-1);
        // During the player's turn at a table, that popup would have to wait, and would then appear before the reason.
        if (wasInside && !PopupManager.Instance.IsCalled) PopupManager.Instance.Show<CommunityPopup>();
    }

    /// <summary>
    /// Calls <paramref name="next"/> if the server has done what was asked. Otherwise, shows a message with the server's reason.
    /// </summary>
    /// <param name="failed">Text key for the title of that message.</param>
    private static void Finish(CommunityBaseData answer, string failed, Action? next = null)
    {
        if (answer.IsDone) next?.Invoke();
        else ShowMessage(failed, WordsFor(answer.Reason));
    }

    /// <summary>Text key of the message that the player has too few chips, or too little money, to found a club.</summary>
    public static string TooLittleMoney => CommunityManager.Instance.Config.Config.CostsChips ? "COMMUNITY_ERROR_CHIPS" : "COMMUNITY_ERROR_MONEY";

    private static string WordsFor(string reason) => reason switch
    {
        CommunityRefusal.INVALID_NAME => "COMMUNITY_ERROR_INVALID_NAME",
        CommunityRefusal.NAME_EXISTS => "COMMUNITY_ERROR_NAME_EXISTS",
        CommunityRefusal.TOO_LITTLE_MONEY => TooLittleMoney,
        CommunityRefusal.REQUIREMENTS => "COMMUNITY_JOIN_FAILED_NOT_MEET_REQUIREMENTS_MESSAGE",
        CommunityRefusal.WAS_KICKED => "COMMUNITY_JOIN_FAILED_KICKED_MESSAGE",
        CommunityRefusal.LEFT_TOO_MANY => "COMMUNITY_JOIN_FAILED_JOINED_TOO_MANY_COMMUNITIES",
        CommunityRefusal.FULL => "COMMUNITY_ERROR_FULL",
        CommunityRefusal.FOUNDER_CANNOT_LEAVE => "LEAVE_COMMUNITY_AS_FOUNDER_MESSAGE",
        CommunityRefusal.APPLIED_ELSEWHERE => "COMMUNITY_ALREADY_APPLIED_DIFFERENT_TEAM_MESSAGE",
        CommunityRefusal.MAY_NOT_HANDLE => "COMMUNITY_MAY_NOT_HANDLE",
        CommunityRefusal.MEMBER_ELSEWHERE => "COMMUNITY_CANT_HANDLE_APPLICATION_ALREADY_MEMBER",
        CommunityRefusal.MEMBER_HERE or CommunityRefusal.IN_A_CLUB => "COMMUNITY_ACCEPT_INVITE_ALREADY_IN_COMMUNITY_MESSAGE",
        CommunityRefusal.OTHER_RULES => "COMMUNITY_ERROR_OTHER_RULES",
        CommunityRefusal.BADGE_PARTS => "COMMUNITY_BADGE_FAILED_BADGE_PARTS",
        CommunityRefusal.GONE => "CLUB_IS_GONE",
        _ => "COMMUNITY_FAILED_MESSAGE",
    };

    private static void ShowMessage(string title, string message) => PopupManager.Instance.ShowMessage(Text.Key(title), Text.Key(message));
}
