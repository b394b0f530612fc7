using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Friends;

/// <summary>The part of the game data with the codes by which players find friends.</summary>
public sealed class FriendCodes : HttpRecord
{
    /// <summary>The player's own code.</summary>
    public string Own = "";

    /// <summary>A villager to whom players who know nobody yet can send their first request, and the villager's code.</summary>
    public string Neighbour = "", NeighboursCode = "";

    protected override void Fields(JsonKeys keys)
    {
        keys.Inside(OwnPlayer.KEY, user => Own = user.Text("referrerKey", Own));
        keys.Inside("neighbour", neighbour => (Neighbour, NeighboursCode) = (neighbour.Text("name", Neighbour), neighbour.Text("code", NeighboursCode)));
    }
}
