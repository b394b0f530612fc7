using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using static Quillfern.Protocol.Tables.TableCommands;

namespace Quillfern.Game.Net.Socket;

/// <summary>The connection of one table of any game: takes what its room is told, with the payload as it came.</summary>
public abstract class TableClientServerServiceComponent : BaseClientServerServiceComponent
{
    public event Action? OnRoomJoined;
    public event Action? OnRoomClosed;

    /// <summary>Told of the player's other things, such as his league: the command and its payload.</summary>
    public event Action<string, SocketObject>? OnOther;

    /// <summary>How the game's server calls the wish for the seat.</summary>
    protected abstract string ReadyRequest { get; }

    /// <summary>Asks for the seat that the game server holds, with the chips agreed on there.</summary>
    public void SendReady(long buyin, string locationName, string locationUid, string templateId, bool autoTopoff)
    {
        var ready = new ReadyToSit
        {
            Buyin = buyin,
            LocationName = locationName,
            LocationUid = locationUid,
            TemplateId = templateId,
            AutoTopoff = autoTopoff,
            Version = GameManager.Instance.Config.BuildVersion,
        };
        SendRequest(ready.ToSocketObject(), ReadyRequest);
    }

    public abstract void RequestToLeave();

    protected override bool OnExtensionResponse(string command, SocketObject payload)
    {
        if (base.OnExtensionResponse(command, payload)) return true;
        if (payload.Text(SOURCE_ROOM) != RoomID || WaitingForNetworkStatusToResolve) return false;
        switch (command)
        {
            case ON_ROOM_JOINED: JoinConfirmed(SocketRecord.Read<RoomJoinedNotice>(payload)); return true;
            case ON_ROOM_CLOSED: OnRoomClosed.Raise(); return true;
            case INIT_ROOM: Arrived(); break;
        }
        if (!OnTableResponse(command, payload)) OnOther.Raise(command, payload);
        return true;
    }

    /// <summary>Called for what the room is told of the game. False for what isn't known.</summary>
    protected abstract bool OnTableResponse(string command, SocketObject payload);

    private void JoinConfirmed(RoomJoinedNotice notice)
    {
        // The answer has taken about half of the time since the question.
        TimeManager.Instance.SfServerTime = notice.ServerTime + (Now - StartTime) / 2;
        OnRoomJoined.Raise();
    }
}
