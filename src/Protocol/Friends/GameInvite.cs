using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Friends;

/// <summary>Calls a friend to the table where the player sits.</summary>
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

/// <summary>A friend keeps a seat.</summary>
public sealed class GameInvite : SocketRecord
{
    public int sender;
    public string gameId = "";
    public string gameType = "";
    public int locationId;

    /// <summary>What everybody pays at a table with a cup; 0 where that is free.</summary>
    public long buyin;

    /// <summary>In server seconds. The same call comes once more to who has lost the line meanwhile.</summary>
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
