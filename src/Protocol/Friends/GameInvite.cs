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

/// <summary>A friend's invitation to their table. The free seat isn't kept for the receiver.</summary>
public sealed class GameInvite : SocketRecord
{
    public int sender;
    public string gameId = "";
    public string gameType = "";
    public int locationId;

    /// <summary>What everybody pays at a table with a cup; 0 at other tables.</summary>
    public long buyin;

    /// <summary>
    /// When the friend sent the invitation, in server seconds. A receiver who has lost the connection gets the same invitation again.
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
