using Quillfern.Engine;
using Quillfern.Game.Net.Socket;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Social;

/// <summary>A connection to the social server. It has no room, and is ready when the server has accepted the player.</summary>
internal sealed class SocialClientServerServiceComponent : BaseClientServerServiceComponent
{
    public SocialClientServerServiceComponent() => Zone = SocialCommands.ZONE;

    /// <summary>Raised when the player is online and requests can be sent.</summary>
    public event Action? OnServerJoined;

    /// <summary>Raised with all messages that features handle.</summary>
    public event Action<string, SocketObject>? OnCommand;

    protected override string Title => "The social connection";
    protected override float DisconnectAfterSeconds => 20;

    /// <summary>Requests nothing, since the server sends the next message by itself.</summary>
    protected override void HandleLogin() { }

    protected override bool OnExtensionResponse(string command, SocketObject payload)
    {
        if (base.OnExtensionResponse(command, payload)) return true;
        switch (command)
        {
            case SocialCommands.ON_ZONE_JOINED:
                Enter();
                SendRequest([], SocialCommands.JOIN_SERVER);
                break;
            case SocialCommands.ON_SERVER_JOINED:
                Arrived();
                OnServerJoined.Raise();
                break;
            default:
                OnCommand.Raise(command, payload);
                break;
        }
        return true;
    }
}
