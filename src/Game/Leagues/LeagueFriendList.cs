using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Profiles;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Leagues;

public sealed record FriendsAtPlace(Text Place, IReadOnlyList<PlayerData> Friends) : IPopupArguments<LeagueFriendList>;

/// <summary>All friends who stand at one place of the hill, by their names.</summary>
public sealed class LeagueFriendList : BasePopup<FriendsAtPlace>
{
    private const float WIDTH = 560, MOST_HEIGHT = 560, FRAME = 150;

    protected override Node Build()
    {
        var list = new Column { Spacing = 8, Padding = new Edges(10), Size = new Vector2(WIDTH - 40, 0), FillsAcross = true };
        foreach (var friend in Arguments.Friends)
            list.Add(new Sheet(() => PopupManager.Instance.Show(new PlayerToSee(friend.UserId)))
            {
                Name = $"Friend{friend.UserId}",
                Size = new Vector2(0, 88),
                Content =
                {
                    new Face(friend.UserId, friend.Avatar, 74) { Anchor = Anchors.Left, X = 12 },
                    new Label(Words.ReformatName(friend.NickName), TextLook.DarkBold, 29) { Anchor = Anchors.Left, X = 104, MaxWidth = 290 },
                    new Image("icons/arrow_right", 40) { Anchor = Anchors.Right, X = -18, Tint = "#C99A62" },
                },
            });
        var well = ListWell.Around(list, WIDTH, MOST_HEIGHT);
        well.Y = -14;
        return new PopupPanel(Arguments.Place, Hide) { Size = new Vector2(WIDTH + 80, well.Size.Y + FRAME), Content = { well } };
    }
}
