using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Protocol.Social;

namespace Quillfern.Game.Social;

/// <summary>The people whom the player knows and who are here now, himself included, and the tables where they sit.</summary>
public sealed class OnlineUsers : PlayerManager<OnlineUsers>
{
    private readonly Dictionary<int, SFSGameServerUser> m_Users = [];

    /// <summary>Called with the number of somebody who has come, gone, or is elsewhere now.</summary>
    public readonly Event<int> Changed = new();

    /// <summary>Null for everybody who isn't here.</summary>
    public SFSGameServerUser? GetGameServerUser(int userId) => m_Users.GetValueOrDefault(userId);

    /// <summary>Somebody whom the player knows sits there, and no chair is free beside him.</summary>
    public bool IsFull(string gameId) =>
        m_Users.Values.SelectMany(static user => user.roomStatusList).FirstOrDefault(room => room.gameId == gameId) is { seatAvailable: false };

    protected override void OnCreate()
    {
        // The server tells of everybody anew.
        Hear(SocialLayerManager.Instance.Joined, m_Users.Clear);
        SocialLayerManager.Instance.Listen<PlayerStatusUpdate>(PlayerStatusUpdate.NAME, Apply);
    }

    internal void Apply(PlayerStatusUpdate update)
    {
        foreach (var user in update.userUpdateList)
        {
            if (update.removeUser) m_Users.Remove(user.userId);
            else m_Users[user.userId] = user;
            Changed.Raise(user.userId);
        }
    }
}
