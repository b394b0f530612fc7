using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

internal abstract class FriendRow(string picture) : Frame(picture)
{
    /// <summary>Shows the friend's latest data.</summary>
    public abstract void Refresh(PlayerData friend);
}

/// <summary>
/// Lists all friends in a column. When the order changes, the rows glide to their new places, except for the one that the player is looking
/// at.
/// </summary>
/// <param name="step">Distance between two rows.</param>
internal sealed class FriendRows(float width, float step, Func<PlayerData, FriendRow> make) : Node
{
    private const float SECONDS = 0.33f, BETWEEN = 8;

    private readonly Dictionary<int, FriendRow> m_Rows = [];
    private Routine? m_Release;

    public void Refresh()
    {
        // No row may move away under a press.
        if (m_Rows.Count == 0 || !Stage.Current.Pointer.IsHeld) ArrangeRows();
        else if (m_Release is not { IsDone: false }) m_Release = this.DelayedAction(ArrangeRows, new WaitForPointerRelease());
    }

    /// <summary>
    /// Scrolls to the first friend for whom <paramref name="isWanted"/> is true, unless a row of such a friend is visible already.
    /// </summary>
    public void Reveal(Func<PlayerData, bool> isWanted)
    {
        FriendRow[] wanted =
            [.. FriendsManager.Instance.GetFriendList().Where(isWanted).Select(friend => m_Rows.GetValueOrDefault(friend.UserId)).OfType<FriendRow>()];
        if (wanted.Length > 0 && View is { } view && !wanted.Any(view.Shows)) view.JumpTo(wanted[0], 0.5f);
    }

    private ScrollView? View
    {
        get
        {
            var above = Parent;
            while (above is not null and not ScrollView) above = above.Parent;
            return above as ScrollView;
        }
    }

    private void ArrangeRows()
    {
        var friends = FriendsManager.Instance.GetFriendList();
        foreach (var gone in m_Rows.Keys.Except(friends.Select(static friend => friend.UserId)).ToArray())
        {
            m_Rows[gone].Destroy();
            m_Rows.Remove(gone);
        }
        var height = Math.Max(0, friends.Count * step - BETWEEN);
        var scrolled = KeepInPlace(friends, height);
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
            if (!isNew)
            {
                row.Y -= scrolled;
                row.TweenY(y, SECONDS, Ease.InOutSine);
            }
            row.Refresh(friends[i]);
        }
        Size = new Vector2(width, height);
    }

    /// <summary>
    /// Scrolls so that one row keeps its place in the window: the one under the pointer, or else the first visible one. If the pointer is on
    /// no row and the list is at its top, nothing is scrolled, so that new rows can appear there.
    /// </summary>
    /// <param name="height">Height of all rows together after the change.</param>
    /// <returns>How far the list has been scrolled.</returns>
    private float KeepInPlace(IReadOnlyList<PlayerData> friends, float height)
    {
        if (!IsActiveInTree || View is not { } view) return 0;
        var pointed = m_Rows.FirstOrDefault(row => view.HasPointerOn(row.Value));
        var held = pointed.Value is not null || view.Offset.Y <= 0 ? pointed
            : m_Rows.Where(row => view.ShowsPartOf(row.Value)).OrderByDescending(static row => row.Value.Y).FirstOrDefault();
        if (held.Value is null) return 0;
        var place = -step * friends.TakeWhile(friend => friend.UserId != held.Key).Count();
        var range = Math.Max(0, view.Content.Extent.Y + height - Size.Y - view.Extent.Y);
        var before = view.Offset.Y;
        view.Offset = new Vector2(0, Math.Clamp(before + held.Value.Y - place, 0, range));
        return view.Offset.Y - before;
    }
}
