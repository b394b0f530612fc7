using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Friends;

/// <summary>
/// Invites a friend to the table where the player sits. The friend's game finds the table among the player's variables in the buddy list.
/// </summary>
public sealed class GameInviteRequest : SocketRecord
{
    public int recipient;
    public string gameId = "";

    /// <summary>
    /// When the server has received the invitation, in server seconds; 0 on the way there. If the friend has lost the connection, they get the
    /// invitation again, with the same time.
    /// </summary>
    public long calledAt;

    protected override void Fields(SocketKeys keys)
    {
        recipient = keys.Int("recipient", recipient);
        gameId = keys.Text("gameId", gameId);
        calledAt = keys.Long("calledAt", calledAt, unless: 0);
    }
}
