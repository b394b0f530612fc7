/*
 * Builds a row with the friend's face, name, current activity, join button and menu button. The
 * constructor places the parts once, and Refresh then fills in what depends on the friend's
 * status. It runs on enabling and whenever one of the events in FriendStatus.Changes is raised.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Chat;

/// <summary>Shows a friend above their letters: what they are doing, and a button that leads to their table.</summary>
internal sealed class ConversationHead : Node
{
    private readonly PlayerData m_Friend;
    private readonly Label m_Name, m_Doing = new("", TextLook.Faint, 22) { Pivot = Anchors.Left };
    private readonly Label m_WhyLocked = new("", TextLook.Faint, 22) { Size = new Vector2(176, 72), Wraps = true, LineHeight = 1.05f };
    private readonly Button m_Join;

    public ConversationHead(PlayerData friend, Speaker speaker, float width)
    {
        (m_Friend, Size) = (friend, new Vector2(width, 96));
        var (left, right) = (-width / 2, width / 2);
        m_Join = new Button("ui/btn_green_small", Text.Key("JOIN"), Join, 28)
        { Name = "JoinFriendButton", Size = new Vector2(176, 72), Position = new Vector2(right - 203, 2) };
        // The reason takes the button's place, so Refresh decides which of the two is seen.
        m_WhyLocked.Position = m_Join.Position;
        m_Doing.Position = new Vector2(left + 118, -18);
        Add(new Face(friend.UserId, friend.Avatar, 96, friend.Level) { X = left + 54 });
        Add(m_Name = new Label(friend.NickName, TextLook.DarkBold, 34) { Pivot = Anchors.Left, Position = new Vector2(left + 118, 18) });
        Add(m_Doing);
        Add(m_Join);
        Add(m_WhyLocked);
        Add(new RoundButton("ui/btn_round_naked", "icons/menu", () =>
            Add(new ChatOptions(speaker) { Anchor = Anchors.TopRight, Position = new Vector2(-8, -88) }), 88)
        {
            Name = "ChatOptionsButton",
            X = right - 54,
        });
    }

    protected override void OnEnable()
    {
        foreach (var change in FriendStatus.Changes) HearAny(change, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var status = FriendStatus.Of(m_Friend.UserId);
        (m_Doing.Text, m_Doing.Look) = (status.Words, status.Look);
        // Joining is offered only while the player has no active table. With an active one, the
        // reason is cleared too, so the place stays empty.
        m_Join.Active = status.OpenTable is not null && GamesController.Instance.Active is null;
        m_WhyLocked.Text = GamesController.Instance.Active is null ? status.WhyNoTable : "";
        // Both labels start 118 from the left edge. Subtracting 426 ends them 308 before the right
        // edge, clear of the join button or the reason; subtracting 226 ends them 108 before it,
        // which leaves room for the menu button only.
        m_Name.MaxWidth = m_Doing.MaxWidth = Size.X - (m_Join.Active || !m_WhyLocked.Text.IsEmpty ? 426 : 226);
    }

    private void Join() => FriendInvitation.Show(m_Friend);
}
