using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Friends;

/// <summary>A person who wants to become the player's friend.</summary>
internal sealed class FriendRequestListItem : Frame
{
    public FriendRequestListItem(Notice request) : base("ui/frame_sheet")
    {
        Size = new Vector2(0, 112);
        Add(
            new Face(request.User.ID, request.User.AvatarURL, 104, request.User.Level) { X = -378 },
            new Label(request.User.ShownName, TextLook.DarkBold, 30) { Pivot = Anchors.Left, Position = new Vector2(-308, 18), MaxWidth = 290 },
            new Label(Text.Key("KNOCKS_AT_YOUR_DOOR"), TextLook.Faint, 22)
            { Wraps = true, PrefersOneLine = true, LineHeight = 1.05f, Pivot = Anchors.Left, Position = new Vector2(-308, -18), MaxWidth = 290 },
            new Button("ui/btn_naked_small", Text.Key("NOT_NOW"), () => ServerNotices.Instance.PutAway(request), 28)
            { Name = "DeclineRequestButton", Size = new Vector2(190, 72), X = 122 },
            new Button("ui/btn_green_small", Text.Key("ACCEPT"), () => FriendLetters.Accept(request), 28)
            { Name = "AcceptRequestButton", Size = new Vector2(190, 72), X = 322 });
    }
}
