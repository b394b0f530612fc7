using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Friends;

/// <summary>Invites a friend to the table where the player sits.</summary>
public sealed class GameInviteRequest : SocketRecord
{
    public int recipient;
    public string gameId = "";

    protected override void Fields(SocketKeys keys)
    {
        recipient = keys.Int("recipient", recipient);
        gameId = keys.Text("gameId", gameId);
    }
}

/// <summary>A friend's invitation to their table. The free seat isn't reserved, so another player may take it.</summary>
public sealed class GameInvite : SocketRecord
{
    public int sender;
    public string gameId = "";
    public string gameType = "";
    public int locationId;

    /// <summary>What everybody pays for a cup; 0 at tables without a cup.</summary>
    public long buyin;

    /// <summary>
    /// When the friend has sent the invitation, in server seconds. If the receiver has lost the connection, they get the invitation again,
    /// with the same time.
    /// </summary>
    public long calledAt;

    protected override void Fields(SocketKeys keys)
    {
        sender = keys.Int("sender", sender);
        gameId = keys.Text("gameId", gameId);
        gameType = keys.Text("gameType", gameType);
        locationId = keys.Int("locationId", locationId);
        buyin = keys.Long("buyin", buyin);
        calledAt = keys.Long("calledAt", calledAt);
    }
}
