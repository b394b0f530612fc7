using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

/// <summary>A friend who can be invited to the table if they are online and not sitting there already.</summary>
internal sealed class FriendInviteItem : FriendRow
{
    private readonly BaseGame m_Game;
    private readonly Face m_Face;
    private readonly Image m_Lantern = new("people/lantern_off", 54) { Position = new Vector2(-44, 28) };
    private readonly Label m_Name = new("", TextLook.Plain, 28) { Pivot = Anchors.Left, Position = new Vector2(-150, 35), MaxWidth = 230 };
    private readonly Label m_Doing = new("", TextLook.Soft, 22)
    {
        Pivot = Anchors.Left,
        Position = new Vector2(-150, 2),
        MaxWidth = 232,
        Wraps = true,
        PrefersOneLine = true,
        LineHeight = 0.95f,
    };
    private readonly FriendChips m_Chips = new(TextLook.Soft) { Position = new Vector2(-152, -36) };
    private readonly Button m_Call;
    private readonly Label m_WhyLocked = new("", TextLook.Soft, 22) { Size = new Vector2(176, 76), X = 178, Wraps = true, LineHeight = 1.05f };

    public FriendInviteItem(PlayerData friend, BaseGame game) : base("ui/frame_row")
    {
        m_Game = game;
        Add(new Node { Anchor = Anchors.Left, X = 66, Content = { (m_Face = new Face(friend.UserId, friend.Avatar, 104, friend.Level)), m_Lantern } });
        Add(m_Name);
        Add(m_Doing);
        Add(m_Chips);
        Add(m_Call = new Button("ui/btn_blue_small", Text.Key("CALL_TO_TABLE"), () => GameInvites.Instance.SendGameInvite(friend.UserId, game), 26)
        { Name = "CallFriendButton", Size = new Vector2(176, 76), X = 178 });
        Add(m_WhyLocked);
    }

    public override void Refresh(PlayerData friend)
    {
        var (status, isCalled) = (FriendStatus.Of(friend.UserId), GameInvites.Instance.IsCalled(friend.UserId));
        (m_Name.Text, m_Face.Level, m_Face.IsAway, m_Doing.Text) = (friend.NickName, friend.Level, !status.IsOnline, status.Words);
        m_Lantern.Show(status.Lantern);
        m_Chips.Show(friend.Chips);
        m_WhyLocked.Text = status.CanBeCalledTo(m_Game) ? FriendStatus.WhyLocked(friend, m_Game) : "";
        m_Call.Active = status.CanBeCalledTo(m_Game) && m_WhyLocked.Text.IsEmpty;
        (m_Call.Interactable, m_Call.Text) = (!isCalled, Text.Key(isCalled ? "INVITED" : "CALL_TO_TABLE"));
    }
}
