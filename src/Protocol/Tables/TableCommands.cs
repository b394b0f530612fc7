using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Vault;

namespace Quillfern.Protocol.Tables;

/// <summary>Messages that the server sends to players at a table. The spellings are those of the contract.</summary>
public static class TableCommands
{
    /// <summary>The zone of all poker tables.</summary>
    public const string ZONE = "Pokerzone";

    public const string ON_ROOM_JOINED = "onRoomJoined";
    public const string INIT_ROOM = "initRoom";
    public const string ON_PLAYER_ADD_TO_SEAT = "UserJoined";
    public const string ON_PLAYER_REMOVED_FROM_SEAT = "UserLeft";
    public const string ON_DEALER_INDEX = "dealer_index";
    public const string ON_NEWHAND_STARTED = "newHandStarted";
    public const string ON_DEAL_PLAYER_CARDS = "deal_cards";
    public const string ON_TURN_START = "TurnStart";
    public const string ON_MOVE = "Move";
    public const string ON_NEW_ROUND = "new_round";
    public const string ON_PLAYER_CARDS_REVEALED = "player_cards_revealed";
    public const string ON_SHOW_OR_HIDE_CARDS = "showorhidecards";
    public const string ON_DEVIDE_WINNINGS = "devide_win";
    public const string ON_PLAYER_AWAY = "playerIsAway";
    public const string ON_PLAYER_IS_BACK = "playerIsBack";
    public const string ON_REBUY_STATUS = "onRebuyStatus";
    public const string ON_REBUY_ACTIVATED = "rebuy_activated";
    public const string ON_XP_GAINED = "player_xp_updated";
    public const string ON_UPDATE_PLAYER_STATUS = "updatePlayerStatus";
    public const string ON_UPDATE_PLAYER_STATUS_BATCH = "updatePlayerStatusBatch";
    public const string ON_ROOM_CLOSED = "OnRoomClosed";
    public const string ON_EXIT_ROOM_REQUEST = "ExitRoomRequest";

    // The client accepts the following messages from any room.
    public const string ON_PING_PONG = "pingPongResponds";
    public const string ON_ERROR = "Error";
    public const string ON_AUTO_TOPOFF = "auto_topoff";
    public const string ON_MAINTENANCE_MODE = "Maintance";

    /// <summary>
    /// More messages that the client accepts from any room. They report what the player has achieved outside the table's game, and what
    /// players with older clients say.
    /// </summary>
    public static readonly IReadOnlyList<string> ProgressReports =
    [
        .. MissionProgressData.Names, GiftCalendarProgress.COMMAND, VaultUpdatedData.COMMAND, CommunityChallengeProgress.NAME,
        TableChatCommands.RECEIVED_FROM_OLDER_CLIENT,
    ];

    /// <summary>The key that names the table. Every message about a table has this key at the top level of its payload.</summary>
    public const string SOURCE_ROOM = "sourceRoom";
}

/// <summary>Requests that a client sends to a table.</summary>
public static class TableRequest
{
    public const string JOIN_ROOM = "joinRoom";
    public const string READY_TO_SIT = "readyToSit";
    /// <summary>The request for a seat at blackjack, where it replaces <see cref="READY_TO_SIT"/>.</summary>
    public const string READY_TO_PLAY = "readyToPlay";
    public const string REQUEST_SEAT = "requestSeat";
    public const string PING_PONG = "updatePingPongRequest";
    public const string MOVE = "requestMove";
    public const string SHOW_OR_HIDE = "requestShowOrHide";
    public const string PAUSE = "requestPause";
    public const string IM_BACK = "imBack";
    public const string LEAVE = "requestLeaveCurrentGame";
    public const string REBUY = "doRebuy";
    public const string TOP_OFF = "setAutoTopoff";
    public const string CONSUME_AUTO_TOPOFF_BANK = "consumeAutoTopoffBank";
}
