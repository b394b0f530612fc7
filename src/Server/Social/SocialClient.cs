using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Sockets;

namespace Quillfern.Server.Social;

/// <summary>One client's social connection.</summary>
internal sealed class SocialClient(Line line, SocialLine social) : IZoneClient
{
    private bool m_HasJoined;

    public Line Line => line;

    public bool IsLost { get; private set; }

    public void Handle(string command, SocketObject payload)
    {
        if (m_HasJoined) social.Handle(line.PlayerId, command, payload);
        else if (command == SocialCommands.JOIN_SERVER)
        {
            m_HasJoined = true;
            social.Join(this);
        }
    }

    public void Handle(BuddyMessage message)
    {
        if (m_HasJoined) social.Handle(line.PlayerId, message);
    }

    public void Lost()
    {
        IsLost = true;
        social.Lose(this);
    }
}
