using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.Protocol.Social;

namespace Quillfern.GameBase.Social;

/// <summary>The player, their friends and the members of their club who are online, with the tables where they sit.</summary>
public sealed class OnlineUsers : PlayerManager<OnlineUsers>
{
    /// <summary>The player, and everybody online whom they know.</summary>
    private readonly Dictionary<int, SFSGameServerUser> m_Users = [];

    /// <summary>The player's friends, as the buddy list describes them. Null for friends who are offline.</summary>
    private readonly Dictionary<int, SFSGameServerUser?> m_Friends = [];

    /// <summary>Those who were online before the connection was lost, until the server has sent all of them again.</summary>
    private int[] m_Before = [];

    /// <summary>
    /// Raised with the id of a user who has come online or gone offline, or whose table, chips or other data may have changed.
    /// </summary>
    public readonly Event<int> Changed = new();

    /// <summary>Returns null for users who are offline or unknown.</summary>
    public SFSGameServerUser? GetGameServerUser(int userId) =>
        m_Friends.TryGetValue(userId, out var friend) ? friend : m_Users.GetValueOrDefault(userId);

    /// <summary>Whether an online friend or club member sits at the table and no seat is free. False if nothing is known.</summary>
    public bool IsFull(string gameId) =>
        m_Friends.Values.OfType<SFSGameServerUser>().Concat(m_Users.Values).SelectMany(static user => user.roomStatusList)
            .FirstOrDefault(room => room.gameId == gameId) is { seatAvailable: false };

    protected override void OnCreate()
    {
        Hear(SocialLayerManager.Instance.BuddyUpdated, UpdateFriend);
        // After a reconnection, the server sends all of them again.
        Hear(SocialLayerManager.Instance.Joined, () =>
        {
            m_Before = [.. m_Before, .. m_Users.Keys];
            m_Users.Clear();
        });
        SocialLayerManager.Instance.Listen<PlayerStatusUpdate>(PlayerStatusUpdate.NAME, Apply);
    }

    public void Apply(PlayerStatusUpdate update)
    {
        // Some messages have an empty list because the real one follows.
        if (update.userUpdateList.Count == 0) return;
        foreach (var user in update.userUpdateList)
        {
            if (update.removeUser) m_Users.Remove(user.userId);
            else m_Users[user.userId] = user;
            Changed.Raise(user.userId);
        }
        // People who have gone offline in the meantime are missing in the new list.
        var gone = m_Before.Except(m_Users.Keys).ToArray();
        m_Before = [];
        foreach (var id in gone) Changed.Raise(id);
    }

    private void UpdateFriend(int userId)
    {
        var wasOnline = GetGameServerUser(userId) is not null;
        if (SocialLayerManager.Instance.Buddies.Find($"{userId}") is not { } buddy) m_Friends.Remove(userId);
        else m_Friends[userId] = buddy.IsOnline ? FriendVariables.Of(buddy).ToUser(userId) : null;
        if (wasOnline || GetGameServerUser(userId) is not null) Changed.Raise(userId);
    }
}
