using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.Friends;

/// <summary>All friends, one under the other. When somebody comes or goes the rows glide to their new places.</summary>
internal sealed class FriendRows : Node
{
    private const float STEP = 120, MARGIN = 10;
    private const float SECONDS = 0.33f;

    private readonly Dictionary<int, FriendListItem> m_Rows = [];

    public FriendRows(float width) => (Size, Pivot, Anchor) = (new Vector2(width, 0), Anchors.TopLeft, Anchors.TopLeft);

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
            var y = -MARGIN - i * STEP;
            var isNew = !m_Rows.TryGetValue(friends[i].UserId, out var row);
            if (row is null)
                Add(m_Rows[friends[i].UserId] = row = new FriendListItem(friends[i])
                {
                    Size = new Vector2(Size.X - 2 * MARGIN, STEP - 8),
                    Anchor = Anchors.TopLeft,
                    Position = new Vector2(MARGIN, y),
                });
            Tween.Kill(row);
            if (!isNew) row.TweenY(y, SECONDS, Ease.InOutSine);
            row.Follow(friends[i]);
        }
        Size = new Vector2(Size.X, 2 * MARGIN + friends.Count * STEP);
    }
}
