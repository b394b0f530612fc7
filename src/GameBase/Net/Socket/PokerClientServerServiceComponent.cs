using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>The connection to a poker table. It sends the player's requests.</summary>
public sealed class PokerClientServerServiceComponent : TableClientServerServiceComponent
{
    public PokerClientServerServiceComponent() => Zone = TableCommands.ZONE;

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
}
