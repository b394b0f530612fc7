using Quillfern.Engine;
using Quillfern.Game.Net.Socket;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Social;

/// <summary>One connection to the social server. It has no room, and is ready when the server has taken the player in.</summary>
internal sealed class SocialClientServerServiceComponent : BaseClientServerServiceComponent
{
    public SocialClientServerServiceComponent() => Zone = SocialCommands.ZONE;

    /// <summary>The player is online: requests are taken from now on.</summary>
    public event Action? OnServerJoined;

    /// <summary>What features have to say to each other.</summary>
    public event Action<string, SocketObject>? OnCommand;

    protected override string Title => "The social line";
    protected override float DisconnectAfterSeconds => 20;

    /// <summary>The server leads on.</summary>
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
