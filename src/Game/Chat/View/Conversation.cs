using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>The messages of a conversation, with the input field below them.</summary>
internal sealed class Conversation : Node
{
    private const float INPUT_HEIGHT = 104, PAGES_HEIGHT = 346;

    private readonly Chat m_Chat;
    private readonly ChatLines m_Lines;
    private readonly ChatInput m_Input;
    private readonly float m_Top;
    private ChatPages? m_Pages;

    /// <param name="speakerOf">Returns the speaker with this player id.</param>
    /// <param name="top">Height that stays free above the messages.</param>
    /// <param name="showsNames">Whether the conversation has several speakers, so that their names are shown.</param>
    /// <param name="sent">Called for each message that was sent.</param>
    /// <param name="eventOf">Creates the node for messages that report an event, such as a new club member. Returns null for all
    /// others.</param>
    /// <param name="isPinned">Whether a message stays below all others.</param>
    public Conversation(
        Chat chat,
        Func<long, Speaker?> speakerOf,
        Text hint,
        Vector2 size,
        float top,
        bool showsNames,
        Action? sent = null,
        Func<Message, Node?>? eventOf = null,
        Func<Message, bool>? isPinned = null)
    {
        (m_Chat, m_Top, Size, LeavesCursor) = (chat, top, size, true);
        m_Lines = new ChatLines(chat, speakerOf, size.X, showsNames, eventOf, isPinned) { Name = "ChatLines", Anchor = Anchors.Top, Y = -top };
        m_Input = new ChatInput(chat, hint, size.X, () =>
        {
            ShowPages(false);
            sent?.Invoke();
        }, () => ShowPages(m_Pages is null))
        { Anchor = Anchors.Bottom };
        m_Lines.Add(new ChatVeil(chat, m_Input, size.X));
        Add(m_Lines);
        Add(m_Input);
        Spread();
    }

    public Chat Chat => m_Chat;

    /// <inheritdoc cref="ChatLines.Refresh"/>
    public void Refresh() => m_Lines.Refresh();

    public void ShowPages(bool shown, MessageType? page = null)
    {
        if (shown == m_Pages is not null) return;
        m_Pages?.Destroy();
        m_Input.HasPages = shown;
        m_Pages = shown ? new ChatPages(new Vector2(Size.X, PAGES_HEIGHT), m_Input.Send, page) { Anchor = Anchors.Bottom, Y = INPUT_HEIGHT } : null;
        if (m_Pages is not null)
        {
            Add(m_Pages);
            m_Pages.Alpha = 0;
            m_Pages.TweenAlpha(1, 0.15f, Ease.Linear);
        }
        // A conversation that has just closed must not take the focus.
        else if (IsActiveInTree) m_Input.Write();
        Spread();
    }

    protected override void OnEnable()
    {
        Hear(MessagingManager.Instance.OnMessageReceived, Append);
        Hear(MessagingManager.Instance.OnMessageRemoved, Remove);
        m_Lines.CatchUp();
        MessagingManager.Instance.MarkAsRead(m_Chat);
    }

    private void Spread() => m_Lines.FitInto(new Vector2(Size.X, Size.Y - m_Top - INPUT_HEIGHT - (m_Pages is null ? 0 : PAGES_HEIGHT + 16)));

    private void Remove(Chat chat, Message message)
    {
        if (chat == m_Chat) m_Lines.Remove(message);
    }

    private void Append(Chat chat, Message message)
    {
        if (chat != m_Chat) return;
        m_Lines.Add(message);
        MessagingManager.Instance.MarkAsRead(chat);
    }
}
