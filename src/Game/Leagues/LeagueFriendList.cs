using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Leagues;

public sealed record FriendsAtPlace(Text Place, IReadOnlyList<PlayerData> Friends) : IPopupArguments<LeagueFriendList>;

/// <summary>Lists the friends at one place of the ladder, or above or below it. The last row stands for those who don't fit.</summary>
public sealed class LeagueFriendList : BasePopup<FriendsAtPlace>
{
    private const float WIDTH = 560, MOST_HEIGHT = 560;
    private const int MOST_ROWS = 21;

    /// <summary>The friends with their present names and pictures, without those who aren't friends any more.</summary>
    private IEnumerable<PlayerData> Friends =>
        Arguments.Friends.Select(static friend => FriendsManager.Instance.GetFriend(friend.UserId)).OfType<PlayerData>();

    protected override IEnumerable<IEvent> Follows => [FriendsManager.Instance.OnFriendListUpdated];

    protected override Node Build() => new PopupPanel(Arguments.Place, Hide)
    {
        Size = new Vector2(WIDTH + 80, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(0, 89, 0, 61),
                Content =
                {
                    new ListWell(WIDTH, MOST_HEIGHT)
                    {
                        Padding = new Edges(10),
                        Rows = Rows([.. Friends]),
                    },
                },
            },
        },
    };

    protected override void OnShown() => Hear(FriendsManager.Instance.OnFriendListUpdated, CloseIfEmpty);

    private void CloseIfEmpty()
    {
        if (!Friends.Any()) Hide();
    }

    private static IEnumerable<ListRow> Rows(PlayerData[] friends)
    {
        var shown = friends.Length > MOST_ROWS ? MOST_ROWS - 1 : friends.Length;
        var rows = friends.Take(shown).Select(static friend => new ListRow(friend.UserId, (friend.NickName, friend.Avatar), () => Row(friend)));
        return shown == friends.Length ? rows : rows.Append(new ListRow("more", friends.Length, () => new Frame("ui/frame_sheet")
        {
            Size = new Vector2(0, 88),
            Content =
            {
                new Label(Text.Key("X_MORE", ("AMOUNT", $"{friends.Length - shown}")), TextLook.Faint, 29) { Anchor = Anchors.Left, X = 104, MaxWidth = 290 },
            },
        }));
    }

    private static Sheet Row(PlayerData friend) => new(() => HUDEvents.OnFacePressed.Raise(friend.UserId, ""))
    {
        Name = $"Friend{friend.UserId}",
        Size = new Vector2(0, 88),
        Content =
        {
            new Face(friend.UserId, friend.Avatar, 74) { Anchor = Anchors.Left, X = 12 },
            new Label(friend.NickName, TextLook.DarkBold, 29) { Anchor = Anchors.Left, X = 104, MaxWidth = 290 },
            new Image("icons/arrow_right", 40) { Anchor = Anchors.Right, X = -18, Tint = "#C99A62" },
        },
    };
}
