using System.Globalization;
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Leagues;

/// <summary>
/// The faces of friends at one place of the ladder, or above or below it, and the number of those who don't fit. A press lists all of them.
/// </summary>
internal sealed class FriendsInLeagues : Pressable
{
    private const float OVERLAP = 0.25f;

    private readonly IReadOnlyList<PlayerData> m_Friends;
    private readonly Text m_Place;

    /// <param name="friends">At least one friend.</param>
    /// <param name="most">The largest number of faces. The last one may stand for several friends.</param>
    /// <param name="size">The size of a face.</param>
    /// <param name="place">The name of the friends' place on the ladder, for the title of the list.</param>
    /// <param name="inRows">Whether up to four faces stand in two rows instead of one.</param>
    public FriendsInLeagues(IReadOnlyList<PlayerData> friends, int most, float size, Text place, bool inRows = false)
    {
        (m_Friends, m_Place) = (friends, place);
        var (shown, step) = (Math.Min(friends.Count, most), size * (1 - OVERLAP));
        var columns = inRows ? Math.Min(2, shown) : shown;
        var rows = (shown + columns - 1) / columns;
        Size = new Vector2(size + (columns - 1) * step, size + (rows - 1) * step);
        for (var i = 0; i < shown; i++)
            Add(new Face(friends[i].UserId, friends[i].Avatar, size)
            { Anchor = Anchors.TopLeft, Pivot = Anchors.Centre, Position = new Vector2(size / 2 + i % columns * step, -size / 2 - i / columns * step) });
        if (friends.Count <= most) return;
        // The last face stands for this friend and for all who don't fit.
        Add(new Frame("ui/label")
        {
            Anchor = Anchors.BottomRight,
            Pivot = Anchors.Centre,
            Position = new Vector2(-size * 0.3f, size * 0.16f),
            Size = new Vector2(48, 32),
            Content = { new Label("+" + (friends.Count - most).ToString(CultureInfo.InvariantCulture), TextLook.Plain, 20) { MaxWidth = 42 } },
        });
    }

    protected override void OnPress() => PopupManager.Instance.Show(new FriendsAtPlace(m_Place, m_Friends));
    protected override void OnMoved() => Scale = new Vector2(1 - 0.04f * Down);
}
