using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

/// <summary>A friend who can be called to the table, if he is there and isn't sitting at it.</summary>
internal sealed class FriendInviteItem : Frame
{
    public FriendInviteItem(PlayerData friend, BaseGame game) : base("ui/frame_row")
    {
        Size = new Vector2(0, 120);
        var status = FriendStatus.Of(friend.UserId);
        Add(new Node { Anchor = Anchors.Left, X = 66, Content = { new Face(friend.UserId, friend.Avatar, 104, friend.Level) { IsAway = !status.IsOnline } } });
        Add(new Label(friend.NickName, TextLook.Plain, 28) { Pivot = Anchors.Left, Position = new Vector2(-150, 18), MaxWidth = 230 });
        Add(new Label(status.Words, TextLook.Soft, 22)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-150, -20),
            MaxWidth = 240,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.05f,
        });
        if (!status.CanBeCalledTo(game)) return;
        var isCalled = GameInvites.Instance.IsCalled(friend.UserId);
        Add(new Button("ui/btn_blue_small", Text.Key(isCalled ? "INVITED" : "CALL_TO_TABLE"), () => GameInvites.Instance.SendGameInvite(friend.UserId, game), 28)
        {
            Name = "CallFriendButton",
            Size = new Vector2(156, 76),
            X = 184,
            Interactable = !isCalled,
        });
    }
}
