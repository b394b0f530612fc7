using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Chat;

/// <summary>
/// Explains why the player can't write in a conversation. If the friend is muted, or if the player has written too fast, the explanation
/// covers the messages. In all other cases, it only replaces the input field. What the player has written but not sent is kept.
/// </summary>
internal sealed class ChatVeil : Node, IUpdate
{
    private readonly Chat m_Chat;
    private readonly ChatInput m_Input;
    private readonly Image m_Ring = new("ui/turn_ring_fill", 190) { Tint = "#FFB43E", FillForm = FillForm.Clockwise };
    private readonly Label m_Seconds = new("", TextLook.Hero, 76);
    private readonly Node m_Clock;
    private readonly Label m_Title = new("", TextLook.DarkBold, 34) { Wraps = true }, m_Reason = new("", TextLook.Faint, 26) { Wraps = true };
    private readonly Node m_Veil;
    private bool m_IsOpen = true, m_IsTooFast;
    private int m_Shown;
    private float m_LongestPause;

    /// <param name="input">The conversation's input field. It is disabled while the player can't write.</param>
    public ChatVeil(Chat chat, ChatInput input, float width)
    {
        (m_Chat, m_Input, Stretch) = (chat, input, 0);
        m_Title.Size = m_Reason.Size = new Vector2(width - 60, 80);
        m_Clock = new Node { Y = 60, Content = { new Image("ui/turn_ring_base", 190), m_Ring, m_Seconds } };
        m_Veil = new Node { Stretch = 0, Active = false, Content = { new Shade("#FFF4DCF0") { Stretch = 4 }, m_Clock, m_Title, m_Reason } };
        Add(m_Veil);
    }

    public void Update()
    {
        var left = m_Chat.CooldownTimeLeft;
        if (left > 0 != m_IsTooFast) Refresh();
        if (left <= 0) return;
        Stage.Current.KeepFullFrameRate();
        m_Ring.Fill = 1 - left / m_LongestPause;
        var seconds = (int)MathF.Ceiling(left);
        if (seconds != m_Shown) m_Seconds.Text = (m_Shown = seconds).ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Hear(MuteList.Instance.OnMutedPlayersUpdated, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var left = m_Chat.CooldownTimeLeft;
        m_IsTooFast = left > 0;
        m_LongestPause = m_IsTooFast ? Math.Max(m_LongestPause, left) : 0;
        var isMuted = m_Chat.Channel == Channel.Private && MuteList.Instance.IsPlayerMuted(m_Chat.ID);
        var (wasOpen, reason) = (m_IsOpen, WhyNot());
        m_IsOpen = !m_IsTooFast && !isMuted && reason.IsEmpty;
        (m_Veil.Active, m_Input.Interactable, m_Input.Reason) = (m_IsTooFast || isMuted, m_IsOpen, m_IsTooFast || isMuted ? "" : reason);
        m_Input.Invites = !m_Veil.Active;
        if (m_IsOpen && !wasOpen) m_Input.Write();
        if (!m_Veil.Active) return;
        m_Title.Text = Text.Key(m_IsTooFast ? "CHAT_TOO_FAST" : "CHAT_DISABLED");
        m_Reason.Text = Text.Key(m_IsTooFast ? "CHAT_REFRAIN_FROM_SPAMMING" : "CHAT_MUTED_PLAYER");
        m_Clock.Active = m_IsTooFast;
        (m_Title.Y, m_Reason.Y) = m_IsTooFast ? (-76, -134) : (36, -36);
    }

    /// <summary>Returns the reason why the player can't write. Empty if there is none.</summary>
    private Text WhyNot()
    {
        var messaging = MessagingManager.Instance;
        // At a table, the server refuses what a banned player says.
        if (m_Chat.Channel != Channel.Table && messaging.ChatBanned) return Text.Key("CHAT_BANNED", ("TIME", Days.Written(messaging.ChatBannedUntil)));
        if (m_Chat.Channel != Channel.Table && !SocialLayerManager.Instance.IsUserConnectedToZone) return Text.Key("CHAT_DISABLED_MAINTENANCE");
        return m_Chat.Channel == Channel.Private && SharesTableWithPlayer() ? Text.Key("CHAT_DISABLED_SAME_ROOM_V2") : "";
    }

    /// <summary>
    /// Whether the friend sits at one of the player's tables. The two can't write letters then, so that they talk where everybody at the
    /// table can hear it.
    /// </summary>
    private bool SharesTableWithPlayer() =>
        GamesController.Instance.Games.Count > 0
        && FriendStatus.Of((int)m_Chat.ID).User?.roomStatusList.Any(static room => GamesController.Instance.Find(room.gameId) is not null) == true;
}
