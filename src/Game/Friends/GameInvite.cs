namespace Quillfern.Game.Friends;

/// <summary>A friend's invitation to their table. The free seat isn't reserved, so another player may take it.</summary>
/// <param name="BuyIn">What everybody pays for a cup; 0 at tables without a cup.</param>
/// <param name="CalledAt">When the friend has sent the invitation, in server seconds. It is the same if the server sends it again.</param>
internal sealed record GameInvite(int Sender, string GameId, int LocationId, long BuyIn, long CalledAt);
