using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

/// <summary>A friend in the list. A lantern shows whether they are online; buttons offer what the player can do with them.</summary>
internal sealed class FriendListItem : FriendRow
{
    private readonly Image m_Lantern = new("people/lantern_off", 84) { Anchor = Anchors.Left, X = 6 };
    private readonly Face m_Face;
    private readonly Label m_Name = new("", TextLook.DarkBold, 30) { Pivot = Anchors.Left, Position = new Vector2(-226, 27), MaxWidth = 250 };
    private readonly FriendChips m_Chips = new(TextLook.Faint) { Position = new Vector2(-228, -34) };
    private readonly FriendMark[] m_Marks = [.. Features.Bring(static feature => feature.OnFriend)];
    private readonly Label m_Doing = new("", TextLook.Faint, 22) { Name = "Status", Pivot = Anchors.Left, Position = new Vector2(-226, -5), MaxWidth = 250 };
    private readonly Button m_Join, m_Call;
    private readonly RoundButton m_Write;
    private readonly Label m_WhyLocked = new("", TextLook.Faint, 22) { Size = new Vector2(176, 72), X = 278, Wraps = true, LineHeight = 1.05f };
    private readonly HudBadge m_Unread = HudBadge.Waiting(new Vector2(170, 26));
    private PlayerData m_Friend;

    public FriendListItem(PlayerData friend) : base("ui/frame_sheet")
    {
        (m_Friend, Name) = (friend, $"Friend {friend.UserId}");
        m_Face = new Face(friend.UserId, friend.Avatar, 104, friend.Level) { X = -292 };
        m_Join = new Button("ui/btn_green_small", Text.Key("JOIN"), Join, 28) { Name = "JoinFriendButton", Size = new Vector2(176, 72), X = 278 };
        m_Call = new Button("ui/btn_blue_small", Text.Key("CALL_TO_TABLE"), Call, 28) { Name = "CallFriendButton", Size = new Vector2(176, 72), X = 278 };
        m_Write = new RoundButton("ui/btn_round_blue", "icons/chat", Write, 88) { Name = "WriteFriendButton", X = 142 };
        Add(
            // The part of the row to the left of the chat button opens the friend's profile.
            new PressArea(() => HUDEvents.OnFacePressed.Raise(friend.UserId, ""), rim: 8)
            { Name = "FriendProfile", Stretch = new Edges(0, 0, 332, 0) },
            m_Lantern,
            m_Face,
            m_Name,
            m_Doing,
            m_Chips,
            new Node { X = 62, Content = { m_Marks.Select(static mark => mark.Node).ToArray() } },
            m_Write,
            m_Unread,
            m_Join,
            m_Call,
            m_WhyLocked,
            new RoundButton("ui/btn_round_naked", "icons/bin", AskToPart, 68) { Name = "RemoveFriendButton", X = 402 });
    }

    public override void Refresh(PlayerData friend)
    {
        m_Friend = friend;
        (m_Name.Text, m_Face.Level) = (friend.NickName, friend.Level);
        m_Chips.Show(friend.Chips);
        foreach (var mark in m_Marks) mark.Refresh(friend);
        var (status, table) = (FriendStatus.Of(friend.UserId), GamesController.Instance.Active);
        m_Lantern.Show(status.Lantern);
        m_Face.IsAway = !status.IsOnline;
        (m_Doing.Text, m_Doing.Look) = (status.Words, status.Look);
        var talk = FriendsManager.Instance.Talk;
        m_Unread.Count = talk?.UnreadFrom(friend.UserId) ?? 0;
        m_Write.Icon = talk?.LatestWith(friend.UserId) is null ? "icons/pencil" : "icons/chat";
        m_Join.Active = table is null && status.OpenTable is not null;
        m_WhyLocked.Text = table is null ? status.WhyNoTable : status.CanBeCalledTo(table) ? FriendStatus.WhyLocked(friend, table) : "";
        m_Call.Active = table is not null && status.CanBeCalledTo(table) && m_WhyLocked.Text.IsEmpty;
        var isCalled = GameInvites.Instance.IsCalled(m_Friend.UserId);
        (m_Call.Label.Text, m_Call.Interactable) = (Text.Key(isCalled ? "INVITED" : "CALL_TO_TABLE"), !isCalled);
    }

    private void Write()
    {
        PopupManager.Instance.Hide<FriendListPopup>();
        FriendsManager.Instance.Talk?.Open(m_Friend.UserId);
    }

    private void Join()
    {
        PopupManager.Instance.Hide<FriendListPopup>();
        FriendInvitation.Show(m_Friend);
    }

    private void Call()
    {
        if (GamesController.Instance.Active is { } game) GameInvites.Instance.SendGameInvite(m_Friend.UserId, game);
    }

    private void AskToPart() => FriendsManager.Instance.AskToRemove(m_Friend.UserId, m_Friend.NickName);
}
