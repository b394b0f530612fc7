using Quillfern.Engine;
using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using static Quillfern.Protocol.Tables.TableCommands;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>
/// The connection to a table of any game. Asks for the player's seat, and passes the messages about the game on to their handlers.
/// </summary>
public abstract class TableClientServerServiceComponent : BaseClientServerServiceComponent
{
    private readonly Dictionary<string, Action<SocketObject>> m_Handlers = [];

    public event Action? OnRoomJoined;
    public event Action? OnRoomClosed;

    /// <summary>Raised with the name and content of messages that aren't about the game, such as news of the player's league.</summary>
    public event Action<string, SocketObject>? OnOther;

    /// <summary>Asks for the seat that the game server has reserved, with the agreed buy-in.</summary>
    public abstract void SendReady(long buyin, string locationName, string locationUid, string templateId, bool autoTopoff);

    public abstract void RequestToLeave();

    /// <summary>Sets the handler for a command.</summary>
    public void On<T>(string command, Action<T> handle) where T : SocketRecord, new() =>
        On(command, payload => handle(SocketRecord.Read<T>(payload)));

    /// <summary>Sets a handler that reads the message itself.</summary>
    public void On(string command, Action<SocketObject> handle) => m_Handlers[command] = payload => handle(payload.WithLooseNumbers());

    protected override bool OnExtensionResponse(string command, SocketObject payload)
    {
        if (base.OnExtensionResponse(command, payload)) return true;
        if (ProgressReports.Contains(command))
        {
            OnOther.Raise(command, payload);
            return true;
        }
        if (payload.Text(SOURCE_ROOM) != RoomID || WaitingForNetworkStatusToResolve) return false;
        switch (command)
        {
            case ON_ROOM_JOINED: JoinConfirmed(SocketRecord.Read<RoomJoinedNotice>(payload.WithLooseNumbers())); return true;
            case ON_ROOM_CLOSED: OnRoomClosed.Raise(); return true;
            case INIT_ROOM: Arrived(); break;
        }
        if (m_Handlers.TryGetValue(command, out var handle)) handle.Raise(payload);
        else OnOther.Raise(command, payload);
        return true;
    }

    private void JoinConfirmed(RoomJoinedNotice notice)
    {
        // The server wrote its answer about half-way between the request and now.
        TimeManager.Instance.SfServerTime = notice.ServerTime + (Now - StartTime) / 2;
        OnRoomJoined.Raise();
    }
}
