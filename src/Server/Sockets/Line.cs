using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Sockets;

/// <summary>
/// Handles the messages that concern a connection itself, such as log-in and pings. Messages for the game go to the zone that the client
/// has entered.
/// </summary>
public sealed class Line(
    Connection connection, Entrance entrance, AccountStore accounts, Purse purse, RequestLog requests, ServerClock clock, ILogger log) : ISocketClient
{
    private bool m_IsGreeted;
    private IZoneClient? m_Client;

    public Connection Connection => connection;

    /// <summary>The player who has logged in over this connection, 0 for nobody yet.</summary>
    public int PlayerId => connection.PlayerId;

    public void Receive(Envelope message)
    {
        switch (message)
        {
            case SystemMessage { Action: SystemAction.Handshake } when !m_IsGreeted:
                m_IsGreeted = true;
                Answer(SystemAction.Handshake, new HandshakeAnswer { SessionToken = Secret.Create(), CompressOver = Outgoing.COMPRESS_OVER });
                break;
            case SystemMessage { Action: SystemAction.Login } login when m_IsGreeted && PlayerId == 0:
                LogIn(SocketRecord.Read<LoginRequest>(login.Payload));
                break;
            case SystemMessage { Action: SystemAction.Logout or SystemAction.ManualDisconnection }:
                connection.Close();
                break;
            case SystemMessage { Action: SystemAction.Ping or SystemAction.LeaveRoom } when m_Client is not null:
                break;
            case ExtensionMessage { Command: TableRequest.PING_PONG } ping when m_Client is not null:
                Pong(SocketRecord.Read<PingRequest>(ping.Payload));
                break;
            case ExtensionMessage call when m_Client is not null:
                Handle(call.Payload, () => m_Client.Handle(call.Command, call.Payload));
                break;
            case BuddyMessage said when m_Client is not null:
                Handle(said.Data, () => m_Client.Handle(said));
                break;
            default:
                throw new SocketDataException("A message came too early.");
        }
    }

    public void Lost()
    {
        m_Client?.Lost();
        entrance.Remove(this);
    }

    public void Send(Envelope message) => connection.Send(message);

    public void Send(Outgoing message) => connection.Send(message);

    /// <summary>Sends a message that belongs to no table.</summary>
    public void Send(string command, SocketRecord record) => connection.Send(new ExtensionMessage(command, record.ToSocketObject()));

    /// <summary>Tells the client why it's refused. The client then closes the connection.</summary>
    public void Refuse(Refusal refusal)
    {
        log.LogWarning("Player {Player} at {Peer} refused: {Code} {Message}", PlayerId, connection.Peer, refusal.Code, refusal.Message);
        Send(TableCommands.ON_ERROR, new ErrorNotice { Json = JsonText.Print(refusal.ToRecord().ToJson()), Bank = purse.Of(PlayerId) });
    }

    /// <summary>Closes the connection when everything has been sent.</summary>
    public void Close() => connection.Close();

    private void LogIn(LoginRequest request)
    {
        var player = SocketRecord.Read<PlayerLogin>(request.Parameters);
        var account = accounts.OfToken(player.Token);
        var zone = entrance.Find(request.Zone);
        var refusal = zone is null ? LoginRefusal.UnknownZone
            : account is null || account.Id != player.UserId ? LoginRefusal.Token
            : account.IsBanned ? LoginRefusal.Banned : LoginRefusal.None;
        Answer(SystemAction.Login, new LoginAnswer
        {
            Refusal = refusal,
            Id = player.UserId,
            User = $"{player.UserId}",
            Zone = request.Zone,
            KnowsNumbers = true,
        });
        if (zone is null || refusal != LoginRefusal.None)
        {
            log.LogWarning("{Peer} refused as player {Player}: {Why}", connection.Peer, player.UserId, refusal);
            connection.Close();
            return;
        }
        connection.PlayerId = player.UserId;
        entrance.Greet(this);
        m_Client = zone.Enter(this);
    }

    private void Handle(SocketObject request, Action work)
    {
        try
        {
            requests.CarryOut(this, request, work);
        }
        catch (Refusal refusal)
        {
            Refuse(refusal);
        }
        catch (Exception fault) when (Refusal.OfDisk(fault) is { } refusal)
        {
            Refuse(refusal);
        }
    }

    private void Pong(PingRequest ping) => Send(TableCommands.ON_PING_PONG,
        new PingAnswer { ClientTime = ping.ClientTime, ServerTime = clock.Milliseconds, TokenUpdated = true });

    private void Answer(SystemAction action, SocketRecord record) => connection.Send(new SystemMessage(action, record.ToSocketObject()));
}
