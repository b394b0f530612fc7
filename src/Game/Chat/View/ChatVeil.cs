using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Friends;
using Quillfern.Game.Social;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Chat;

/// <summary>Lies over a conversation in which the player can't write now, and tells why. What he has written stays on the line.</summary>
internal sealed class ChatVeil : Node, IUpdate
{
    private readonly Chat m_Chat;
    private readonly ChatInput m_Input;
    private readonly Image m_Ring = new("ui/turn_ring_fill", 190) { Tint = "#FFB43E", FillForm = FillForm.Clockwise };
    private readonly Label m_Seconds = new("", TextLook.Hero, 76);
    private readonly Node m_Clock;
    private readonly Label m_Title = new("", TextLook.DarkBold, 34) { Wraps = true }, m_Reason = new("", TextLook.Faint, 26) { Wraps = true };
    private readonly Node m_Veil;
    private bool m_IsTooFast;
    private int m_Shown;
    private float m_Whole;

    /// <param name="input">Deaf meanwhile.</param>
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
        if (left > 0 != m_IsTooFast) Judge();
        if (left <= 0) return;
        Stage.Current.Stir();
        m_Ring.Fill = 1 - left / m_Whole;
        var seconds = (int)MathF.Ceiling(left);
        if (seconds != m_Shown) m_Seconds.Text = (m_Shown = seconds).ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Judge);
        Hear(MuteList.Instance.OnMutedPlayersUpdated, Judge);
        Judge();
    }

    private void Judge()
    {
        var left = m_Chat.CooldownTimeLeft;
        m_IsTooFast = left > 0;
        m_Whole = m_IsTooFast ? Math.Max(m_Whole, left) : 0;
        var (title, reason) = m_IsTooFast ? ("CHAT_TOO_FAST", Text.Key("CHAT_REFRAIN_FROM_SPAMMING")) : WhyNot();
        var wasVeiled = m_Veil.Active;
        (m_Veil.Active, m_Input.Interactable) = (title.Length > 0, title.Length == 0);
        if (!m_Veil.Active)
        {
            if (wasVeiled) m_Input.Write();
            return;
        }
        (m_Title.Text, m_Reason.Text, m_Clock.Active) = (Text.Key(title), reason, m_IsTooFast);
        (m_Title.Y, m_Reason.Y) = m_IsTooFast ? (-76, -134) : (36, -36);
    }

    private (string Key, Text Reason) WhyNot()
    {
        var messaging = MessagingManager.Instance;
        if (messaging.ChatBanned) return ("CHAT_DISABLED", Text.Key("CHAT_BANNED", ("TIME", Days.Written(messaging.ChatBannedUntil))));
        if (m_Chat.Channel != Channel.Table && !SocialLayerManager.Instance.IsUserConnectedToZone) return ("CHAT_DISABLED", Text.Key("CHAT_DISABLED_MAINTENANCE"));
        if (m_Chat.Channel != Channel.Private) return ("", default);
        if (MuteList.Instance.IsPlayerMuted(m_Chat.ID)) return ("CHAT_DISABLED", Text.Key("CHAT_MUTED_PLAYER"));
        return SitsBesideHim() ? ("CHAT_DISABLED", Text.Key("CHAT_DISABLED_SAME_ROOM")) : ("", default);
    }

    /// <summary>Nobody whispers at a table.</summary>
    private bool SitsBesideHim() =>
        GamesController.Instance.Games.Count > 0
        && FriendStatus.Of((int)m_Chat.ID).User?.roomStatusList.Any(static room => GamesController.Instance.Find(room.gameId) is not null) == true;
}
