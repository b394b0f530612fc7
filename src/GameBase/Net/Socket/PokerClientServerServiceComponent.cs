using Quillfern.Engine;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using static Quillfern.Protocol.Tables.TableCommands;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>The connection to a poker table. It raises an event for each message of the table, and sends the player's requests.</summary>
public sealed class PokerClientServerServiceComponent : TableClientServerServiceComponent
{
    public event Action<SocketObject>? OnInitGameStateData;
    public event Action<SocketObject>? OnPlayerAddedToSeat;
    public event Action<SocketObject>? OnPlayerRemovedFromSeat;
    public event Action<SocketObject>? OnDealerIndex;
    public event Action<SocketObject>? OnNewHandStarted;
    public event Action<SocketObject>? OnDealPlayerCards;
    public event Action<SocketObject>? OnPlayersTurnStart;
    public event Action<SocketObject>? OnPlayerMove;
    public event Action<SocketObject>? OnNewRound;
    public event Action<SocketObject>? OnPlayerCardsRevealed;
    public event Action<SocketObject>? OnShowOrHideCards;
    public event Action<SocketObject>? OnDevideWinnings;
    public event Action<SocketObject>? OnPlayerIsAway;
    public event Action<SocketObject>? OnPlayerIsBack;
    public event Action<SocketObject>? OnRebuyStatus;
    public event Action<SocketObject>? OnRebuyActivated;
    public event Action<SocketObject>? OnGainedXp;
    public event Action<SocketObject>? OnUpdatePlayerStatus;

    /// <summary>Raised when the server wants the player to leave.</summary>
    public event Action? OnExitRoomRequest;

    public PokerClientServerServiceComponent() => Zone = "Pokerzone";

    public override void SendReady(long buyin, string locationName, string locationUid, string templateId, bool autoTopoff)
    {
        var ready = new ReadyToSit
        {
            Buyin = buyin,
            LocationName = locationName,
            LocationUid = locationUid,
            TemplateId = templateId,
            AutoTopoff = autoTopoff,
            Version = ApplicationManager.Instance.Config.BuildVersion,
        };
        SendAtOnce(ready.ToSocketObject(), TableRequest.READY_TO_SIT);
    }

    /// <summary>Reports that the table is on the screen and can show messages. The player's seat was assigned earlier.</summary>
    public void RequestSeat(int seatIndex) =>
        SendRequest(new SeatRequest { SeatIndex = seatIndex }.ToSocketObject(), TableRequest.REQUEST_SEAT);

    public void SubmitUserDecision(PokerPlayer.Action action, long value) =>
        SendRequest(new MoveRequest { Action = action, Value = value }.ToSocketObject(), TableRequest.MOVE);

    public void SendShowOrHideCards(bool show) =>
        SendRequest(new ShowOrHideRequest { Show = show }.ToSocketObject(), TableRequest.SHOW_OR_HIDE);

    public void SendPause(bool mode) => SendRequest(new PauseRequest { Mode = mode }.ToSocketObject(), TableRequest.PAUSE);
    public void SendPlayerBack() => SendRequest([], TableRequest.IM_BACK);
    public override void RequestToLeave() => SendRequest([], TableRequest.LEAVE);

    /// <summary>
    /// Leaves a cup that hasn't begun. If it begins before the request arrives, the player stays, and the server doesn't answer.
    /// </summary>
    public void RequestToLeaveUnlessBegun() => SendRequest(new LeaveRequest { UnlessBegun = true }.ToSocketObject(), TableRequest.LEAVE);

    protected override bool OnTableResponse(string command, SocketObject payload)
    {
        switch (command)
        {
            case INIT_ROOM: OnInitGameStateData.Raise(payload); break;
            case ON_PLAYER_ADD_TO_SEAT: OnPlayerAddedToSeat.Raise(payload); break;
            case ON_PLAYER_REMOVED_FROM_SEAT: OnPlayerRemovedFromSeat.Raise(payload); break;
            case ON_DEALER_INDEX: OnDealerIndex.Raise(payload); break;
            case ON_NEWHAND_STARTED: OnNewHandStarted.Raise(payload); break;
            case ON_DEAL_PLAYER_CARDS: OnDealPlayerCards.Raise(payload); break;
            case ON_TURN_START: OnPlayersTurnStart.Raise(payload); break;
            case ON_MOVE: OnPlayerMove.Raise(payload); break;
            case ON_NEW_ROUND: OnNewRound.Raise(payload); break;
            case ON_PLAYER_CARDS_REVEALED: OnPlayerCardsRevealed.Raise(payload); break;
            case ON_SHOW_OR_HIDE_CARDS: OnShowOrHideCards.Raise(payload); break;
            case ON_DEVIDE_WINNINGS: OnDevideWinnings.Raise(payload); break;
            case ON_PLAYER_AWAY: OnPlayerIsAway.Raise(payload); break;
            case ON_PLAYER_IS_BACK: OnPlayerIsBack.Raise(payload); break;
            case ON_REBUY_STATUS: OnRebuyStatus.Raise(payload); break;
            case ON_REBUY_ACTIVATED: OnRebuyActivated.Raise(payload); break;
            case ON_XP_GAINED: OnGainedXp.Raise(payload); break;
            case ON_UPDATE_PLAYER_STATUS: OnUpdatePlayerStatus.Raise(payload); break;
            case ON_UPDATE_PLAYER_STATUS_BATCH:
                foreach (var status in payload.Array("statusList") ?? []) OnUpdatePlayerStatus.Raise(status.Get<SocketObject>());
                break;
            case ON_EXIT_ROOM_REQUEST: OnExitRoomRequest.Raise(); break;
            default: return false;
        }
        return true;
    }
}
