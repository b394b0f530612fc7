using System.Globalization;
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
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
    public FriendsInLeagues(IReadOnlyList<PlayerData> friends, int most, float size, Text place)
    {
        (m_Friends, m_Place) = (friends, place);
        var (shown, step) = (Math.Min(friends.Count, most), size * (1 - OVERLAP));
        Size = new Vector2(size + (shown - 1) * step, size);
        for (var i = 0; i < shown; i++)
            Add(new Face(friends[i].UserId, friends[i].Avatar, size) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = size / 2 + i * step });
        if (friends.Count <= most) return;
        // The last face stands for this friend and for all who don't fit.
        Add(new Frame("ui/label")
        {
            Anchor = Anchors.Right,
            Pivot = Anchors.Centre,
            Position = new Vector2(-size * 0.3f, -size * 0.34f),
            Size = new Vector2(48, 32),
            Content = { new Label("+" + (friends.Count - most).ToString(CultureInfo.InvariantCulture), TextLook.Plain, 20) { MaxWidth = 42 } },
        });
    }

    protected override void OnPress() => PopupManager.Instance.Show(new FriendsAtPlace(m_Place, m_Friends));
    protected override void OnMoved() => Scale = new Vector2(1 - 0.04f * Down);
}
