using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>The input field of a conversation, with a button for emoticons, short texts and stickers.</summary>
internal sealed class ChatInput : Node
{
    /// <summary>The width of the buttons beside the field, and the part of it that the button with the smile takes.</summary>
    private const float BUTTONS = 212, SMILE = 108;

    /// <summary>
    /// Conversations that are narrower than this have smaller letters, and show the button with the smile only until something is written.
    /// </summary>
    private const float NARROW = 500;

    private readonly Chat m_Chat;
    private readonly Action m_Sent;
    private readonly TextField m_Field;
    private readonly RoundButton m_Smile, m_Send;
    private readonly Node m_Line = new() { Stretch = 0 };
    private readonly Frame m_Closed = new("ui/frame_well") { Stretch = new Edges(0, 4), Active = false };
    private readonly Label m_Reason;

    /// <param name="sent">Called for each message that was sent.</param>
    /// <param name="showPages">Called when the button with the smile is pressed.</param>
    public ChatInput(Chat chat, Text hint, float width, Action sent, Action showPages)
    {
        (m_Chat, m_Sent, Size) = (chat, sent, new Vector2(width, 88));
        m_Field = new TextField(hint, type: width < NARROW ? 24 : 28)
        {
            Name = "ChatField",
            Size = new Vector2(width - BUTTONS, 80),
            Limit = PlainText.MOST,
            Takes = PlainText.Takes,
            TellsRoom = true,
            Value = chat.Draft,
        };
        m_Closed.Add(m_Reason = new Label("", TextLook.Faint, 26)
        { Size = new Vector2(width - 40, 76), Wraps = true, PrefersOneLine = true, LineHeight = 1.1f });
        m_Field.Changed += written =>
        {
            chat.Draft = written;
            Spread();
        };
        m_Field.Submitted += _ => SendText();
        m_Smile = new("ui/btn_round_blue", "icons/emoji", showPages, 104) { Name = "EmoticonsButton", Anchor = Anchors.Left, X = -8 };
        m_Line.Add(
            m_Smile,
            m_Field,
            m_Send = new RoundButton("ui/btn_round_orange", "icons/arrow_right", SendText, 116)
            { Name = "SendButton", Anchor = Anchors.Right, X = 12, IconPart = 0.46f });
        Add(m_Line, m_Closed);
        Spread();
    }

    /// <summary>Whether the pages that the button with the smile opens are there. The button then stays, since it also closes them.</summary>
    public bool HasPages
    {
        private get;
        set
        {
            field = value;
            Spread();
        }
    }

    /// <summary>
    /// The reason why the player can't write here now, shown in place of the input field. If it is empty, the input field is visible.
    /// </summary>
    public Text Reason
    {
        set
        {
            m_Reason.Text = value;
            (m_Line.Active, m_Closed.Active) = (value.IsEmpty, !value.IsEmpty);
        }
    }

    /// <summary>Whether the field and its buttons look as if the player could write. What they have written stays visible.</summary>
    public bool Invites
    {
        set
        {
            m_Field.ShowsHint = m_Smile.Interactable = m_Send.Interactable = value;
            if (!value && Stage.Current.Keyboard.Focused == m_Field) Stage.Current.Keyboard.Focus(null);
        }
    }

    private bool CanWrite => m_Line.Active && Interactable;

    protected override void OnEnable()
    {
        Hear(MessagingManager.Instance.OnChatUpdated, ShowDraft);
        Hear(PopupEvents.OnCurrentOpenPopupUpdated, FocusAgain);
        Hear(Stage.Current.Keyboard.Unwritten, GoOn);
        ShowDraft(m_Chat);
    }

    /// <summary>Puts the cursor into the field, so that the player can write as soon as the conversation opens.</summary>
    protected override void OnStart() => Write();

    /// <summary>Puts the cursor into the field, if the player can write.</summary>
    public void Write()
    {
        if (CanWrite) Stage.Current.Keyboard.Focus(m_Field);
    }

    public void Send(Message message)
    {
        if (MessagingManager.Instance.SendMessage(m_Chat, message)) m_Sent();
    }

    /// <summary>Gives the field the place of the button with the smile if it would be too short for what is written.</summary>
    private void Spread()
    {
        m_Smile.Active = HasPages || m_Field.Value.Length == 0 || Size.X >= NARROW;
        var more = m_Smile.Active ? 0 : SMILE;
        (m_Field.Size, m_Field.X) = (new Vector2(Size.X - BUTTONS + more, 80), -2 - more / 2);
    }

    /// <summary>Sends the text. If that fails, it stays in the field.</summary>
    private void SendText()
    {
        // The press on the send button has moved the focus away from the field.
        Write();
        if (!MessagingManager.Instance.SendMessage(m_Chat, new Message(m_Field.Value, MessageType.Free))) return;
        m_Field.Value = "";
        m_Sent();
    }

    /// <summary>Puts the cursor back into the field when a popup above the conversation has closed.</summary>
    private void FocusAgain(BasePopup? top)
    {
        if (IsIn(top)) Write();
    }

    /// <summary>Puts the cursor back into the field when the player goes on writing after a press on something else.</summary>
    private void GoOn(string text)
    {
        var keyboard = Stage.Current.Keyboard;
        // Space presses the control that was reached by Tab.
        if (keyboard.IsFocusedByKey && text == " " || !CanWrite || !IsIn(PopupManager.Instance.TopInSight)) return;
        Write();
        keyboard.AwaitField();
    }

    private bool IsIn(BasePopup? popup)
    {
        for (Node? above = this; above is not null; above = above.Parent)
            if (above == popup) return true;
        return false;
    }

    /// <summary>Shows the saved draft again, which contains the text of messages that couldn't be sent.</summary>
    private void ShowDraft(Chat chat)
    {
        if (chat == m_Chat) m_Field.Value = chat.Draft;
    }
}
