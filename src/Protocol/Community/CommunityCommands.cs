namespace Quillfern.Protocol.Community;

/// <summary>Commands about clubs on the social connection. The answer to a request often has another name than the request.</summary>
public static class CommunityCommands
{
    /// <summary>
    /// Requests the player's club. The server puts the player into the club's room, whose name is the club's number, and answers with
    /// <see cref="INIT"/> or <see cref="ROOM_FAILED"/>.
    /// </summary>
    public const string JOIN_ROOM = "joinTeamRoom";
    public const string INIT = "initTeamData";
    public const string ROOM_FAILED = "onRoomJoinedFailed";

    public const string CREATE = "createTeam", CREATED = "TeamCreate";
    public const string EDIT = "editTeam", EDITED = "TeamEdit";
    public const string SET_BADGE = "setCommunityBadge", BADGE_SET = "SetBadge";
    public const string JOIN = "joinTeam", JOINED = "TeamJoin";
    public const string LEAVE = "leaveTeam", LEFT = "TeamLeave";
    public const string APPLY = "applyForTeam", APPLIED = "TeamApply";
    public const string REVOKE = "revokeApplication", REVOKED = "TeamRevokeApplication";
    public const string HANDLE_APPLICATION = "handleApplication", APPLICATION_HANDLED = "TeamHandleApplication";

    /// <summary>Tells a player who has asked to join whether the club accepts them.</summary>
    public const string APPLICATION_ANSWERED = "onTeamApplicationResponse";
    public const string KICK = "kickPlayer", KICKED = "TeamKick";
    public const string CHANGE_RANK = "changeRank", RANK_CHANGED = "TeamChangeRank";
    public const string INVITE = "inviteForTeam", INVITED = "SendTeamInvite";
    public const string ACCEPT_INVITE = "acceptTeamInvite", INVITE_ACCEPTED = "AcceptTeamInvite";

    /// <summary>Sent when a club has a new member, and when a member has earned points.</summary>
    public const string MEMBER_UPDATED = "onTeamMemberUpdated";

    /// <summary>Sent when a club has won a rosette.</summary>
    public const string TROPHIES_UPDATED = "onTeamTrophyUpdate";

    public const string SAY = "userSendChatMessage", SAID = "teamChat";

    /// <summary>Removes a message from the chat, for example a request to join that has been answered.</summary>
    public const string LINE_REMOVED = "onRemoveChatMessage";
    public const string CALL_TO_TABLE = "userAskTeamMembersToGame";

    /// <summary>The answers to requests that change something, by the names of the requests.</summary>
    public static readonly IReadOnlyDictionary<string, string> Answers = new Dictionary<string, string>
    {
        [CREATE] = CREATED,
        [EDIT] = EDITED,
        [SET_BADGE] = BADGE_SET,
        [JOIN] = JOINED,
        [LEAVE] = LEFT,
        [APPLY] = APPLIED,
        [REVOKE] = REVOKED,
        [HANDLE_APPLICATION] = APPLICATION_HANDLED,
        [KICK] = KICKED,
        [CHANGE_RANK] = RANK_CHANGED,
        [INVITE] = INVITED,
        [ACCEPT_INVITE] = INVITE_ACCEPTED,
    };

    /// <summary>The requests that the game sends to the club's room. It sends all others to the zone. This server accepts both.</summary>
    public static readonly IReadOnlySet<string> InRoom =
        new HashSet<string> { EDIT, SET_BADGE, LEAVE, HANDLE_APPLICATION, KICK, CHANGE_RANK, SAY, CALL_TO_TABLE };
}

/// <summary>Reasons why a request about clubs was refused. For any other word, the player sees a general text.</summary>
public static class CommunityRefusal
{
    public const string INVALID_NAME = "team_error_invalid_name";
    public const string NAME_EXISTS = "team_error_name_exists";
    public const string TOO_LITTLE_MONEY = "team_error_not_enough_gold";
    public const string REQUIREMENTS = "team_user_does_not_meet_requirements";
    public const string WAS_KICKED = "team_error_team_kicked_you";
    public const string LEFT_TOO_MANY = "team_error_user_left_too_many_teams_recently";
    public const string FULL = "team_error_full";
    public const string FOUNDER_CANNOT_LEAVE = "team_error_master_cannot_leave";
    public const string APPLIED_ELSEWHERE = "already_applied_to_a_different_team";
    public const string MAY_NOT_HANDLE = "user_may_not_handle_applications";
    public const string MEMBER_ELSEWHERE = "already_member_of_a_different_team";
    public const string MEMBER_HERE = "already_member_of_this_team";
    public const string IN_A_CLUB = "team_error_user_already_in_team";
    public const string BADGE_PARTS = "team_does_not_have_badge_parts";
    public const string GONE = "team_does_not_exist";

    /// <summary>
    /// The club no longer accepts players in the way that the request assumed, for example because it is now for invited players only. The
    /// game then loads the club again.
    /// </summary>
    public const string OTHER_RULES = "team_has_other_rules";
    public const string OTHER = "failed";
}
