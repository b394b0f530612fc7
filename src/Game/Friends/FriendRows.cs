using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

internal abstract class FriendRow(string picture) : Frame(picture)
{
    /// <summary>Shows the friend as he is now.</summary>
    public abstract void Follow(PlayerData friend);
}

/// <summary>All friends, one under the other. When somebody comes or goes the rows glide to their new places.</summary>
/// <param name="step">From one row to the next.</param>
internal sealed class FriendRows(float width, float step, Func<PlayerData, FriendRow> make) : Node
{
    private const float SECONDS = 0.33f, BETWEEN = 8;

    private readonly Dictionary<int, FriendRow> m_Rows = [];

    public void Follow()
    {
        var friends = FriendsManager.Instance.GetFriendList();
        foreach (var gone in m_Rows.Keys.Except(friends.Select(static friend => friend.UserId)).ToArray())
        {
            m_Rows[gone].Destroy();
            m_Rows.Remove(gone);
        }
        for (var i = 0; i < friends.Count; i++)
        {
            var y = -i * step;
            var isNew = !m_Rows.TryGetValue(friends[i].UserId, out var row);
            if (row is null)
            {
                Add(m_Rows[friends[i].UserId] = row = make(friends[i]));
                (row.Size, row.Anchor, row.Y) = (new Vector2(width, step - BETWEEN), Anchors.TopLeft, y);
            }
            Tween.Kill(row);
            if (!isNew) row.TweenY(y, SECONDS, Ease.InOutSine);
            row.Follow(friends[i]);
        }
        Size = new Vector2(width, Math.Max(0, friends.Count * step - BETWEEN));
    }
}
