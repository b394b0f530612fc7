using Quillfern.Engine;
using Quillfern.Protocol.Friends;

namespace Quillfern.GameBase.Core.Player;

/// <summary>Something that a feature shows about a friend in the list of friends.</summary>
/// <param name="Refresh">Shows the friend's latest data.</param>
public sealed record FriendMark(Node Node, Action<PlayerData> Refresh);
