using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Chat;

/// <summary>
/// Manages all conversations of the player. Each channel has its own class that sends the messages. A message that the player has written
/// only appears when it comes back from the server.
/// </summary>
public sealed class MessagingManager : PlayerManager<MessagingManager>
{
    private readonly List<Chat> m_Chats = [];
    private readonly UnansweredLines m_Unanswered = new();
    private readonly TalkPace m_Pace = new(TalkPace.SPAN);

    /// <summary>
    /// How a message is sent, by channel. The function gets the id of the conversation, and returns false if the message can't be sent now.
    /// </summary>
    public Dictionary<Channel, Func<long, Message, bool>> Carriers { get; } = [];

    /// <summary>
    /// Raised when a conversation has been added, removed or read, when its messages have changed, and when a text that couldn't be sent is
    /// back in its input field.
    /// </summary>
    public readonly Event<Chat> OnChatUpdated = new();

    /// <summary>
    /// Raised with each message that arrives while the game runs, except those that are hidden because their sender is muted.
    /// </summary>
    public readonly Event<Chat, Message> OnMessageReceived = new();

    /// <summary>Raised when a message is removed because it no longer matters, such as an answered request.</summary>
    public readonly Event<Chat, Message> OnMessageRemoved = new();

    /// <summary>Raised when the player has read new messages.</summary>
    public readonly Event<Chat> OnChatRead = new();

    /// <summary>Server seconds until which the player may not write. 0 or a time in the past if they may.</summary>
    public long ChatBannedUntil { get; set; }

    public bool ChatBanned => ChatBannedUntil > TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>Returns the conversations of a channel, the one with the latest message first.</summary>
    public IReadOnlyList<Chat> GetChatsByChannel(Channel channel) =>
        [.. m_Chats.Where(chat => chat.Channel == channel).OrderByDescending(static chat => chat.LatestTime)];

    public int GetUnreadMessagesByChannel(Channel channel) => m_Chats.Where(chat => chat.Channel == channel).Sum(static chat => chat.UnreadMessages);

    public Chat? FindChat(long id, Channel channel) => m_Chats.Find(chat => chat.ID == id && chat.Channel == channel);

    /// <summary>Returns the conversation. Begins it if there is none.</summary>
    public Chat GetChat(long id, Channel channel)
    {
        if (FindChat(id, channel) is { } known) return known;
        var chat = new Chat(id, channel, m_Pace);
        m_Chats.Add(chat);
        OnChatUpdated.Raise(chat);
        return chat;
    }

    /// <summary>Removes a conversation that has ended for good, with everything that the player has written there but not sent.</summary>
    public void RemoveChat(long id, Channel channel)
    {
        m_Unanswered.RemoveAll(id, channel);
        // A draft can be saved from before the last start, although the conversation hasn't been opened since.
        var chat = FindChat(id, channel) ?? new Chat(id, channel, m_Pace);
        chat.Draft = "";
        Remove(chat);
    }

    /// <summary>Removes a conversation that the player has opened without writing anything, if it has no messages.</summary>
    internal void PutAway(Chat? letter)
    {
        if (letter is { Channel: Channel.Private, Messages.Count: 0, Draft.Length: 0 } && m_Chats.Contains(letter)) Remove(letter);
    }

    /// <summary>
    /// Whether a conversation was removed because its friendship has ended. The server's answer to the player's last message may arrive after
    /// that, and must not begin the conversation anew.
    /// </summary>
    private bool HasEnded(long id, Channel channel) =>
        channel == Channel.Private && FindChat(id, channel) is null && !FriendsManager.Instance.IsFriend((int)id);

    private void Remove(Chat chat)
    {
        if (m_Chats.Remove(chat)) OnChatUpdated.Raise(chat);
    }

    /// <summary>
    /// Sends a message. Returns false if it wasn't sent, because it is empty, because the player writes too fast, or because there is no
    /// connection. If the player isn't allowed to write, the server refuses the message.
    /// </summary>
    public bool SendMessage(Chat chat, Message message)
    {
        if (message.Type == MessageType.Free) message.Value = PlainText.Line(message.Value);
        if (message.Value.Length == 0 || !chat.MayWriteNow()) return false;
        if (!Carriers.TryGetValue(chat.Channel, out var send) || !send(chat.ID, message)) return false;
        m_Unanswered.Add(chat, message);
        return true;
    }

    /// <summary>Tells the player that they write too fast. Returns false if they don't.</summary>
    public static bool ExplainSilence(Chat? chat)
    {
        if (chat is not { CooldownTimeLeft: > 0 }) return false;
        ShowTooFast();
        return true;
    }

    /// <summary>Adds a message that has arrived, unless its sender is muted.</summary>
    public void AddMessage(long id, Channel channel, Message message)
    {
        var isOwn = UserManager.Instance.IsUser(message.Sender);
        if (isOwn && HasEnded(id, channel)) return;
        if (!isOwn && MuteList.Instance.Silences(message)) return;
        var chat = GetChat(id, channel);
        chat.Add(message);
        // The server's lines about what the player has done in the club also have the player as their sender.
        if (isOwn && message.IsWritten)
        {
            ClearArrivedDraft(chat, message);
            MarkAsRead(chat);
            if (message.ItemId > 0) RecentItems.Instance.Add(message.Type, message.ItemId);
            // A sticker is used up when it is said, which some servers don't report.
            if (message.Type == MessageType.Sticker && !UserManager.Instance.Server.ReportsPurse) _ = InventoryManager.Instance.Refresh();
        }
        OnMessageReceived.Raise(chat, message);
        OnChatUpdated.Raise(chat);
    }

    public void RemoveMessage(Chat chat, Message message)
    {
        chat.Remove(message);
        OnMessageRemoved.Raise(chat, message);
        OnChatUpdated.Raise(chat);
    }

    public void MarkAsRead(Chat chat)
    {
        if (chat.Messages.All(message => message.Timestamp <= chat.LastReadTimestamp)) return;
        // The time isn't rounded up, since the next message may be from that second.
        chat.LastReadTimestamp = Math.Max((long)TimeManager.Instance.GetServerTimeSeconds(), chat.LatestTime);
        OnChatRead.Raise(chat);
        OnChatUpdated.Raise(chat);
    }

    /// <summary>Replaces a conversation with the latest version from the server.</summary>
    internal void ReplaceChat(Channel channel, long id, long lastRead, IEnumerable<Message> messages)
    {
        var (chat, before) = (new Chat(id, channel, m_Pace) { LastReadTimestamp = lastRead }, FindChat(id, channel));
        m_Chats.RemoveAll(known => known.ID == id && known.Channel == channel);
        foreach (var message in messages)
        {
            chat.Add(message);
            ClearArrivedDraft(chat, message);
        }
        m_Chats.Add(chat);
        // If the player has read all messages while the connection was lost, the server doesn't know that yet.
        if (before is { Messages.Count: > 0, UnreadMessages: 0 } && before.LatestTime >= chat.LatestTime) MarkAsRead(chat);
        OnChatUpdated.Raise(chat);
    }

    /// <summary>
    /// If a message had seemed lost, its text was put back into the input field. Now that the message has arrived after all, removes that
    /// text.
    /// </summary>
    private void ClearArrivedDraft(Chat chat, Message heard)
    {
        if (m_Unanswered.Remove(chat.ID, chat.Channel, heard) && chat.Draft == heard.Value) chat.Draft = "";
    }

    /// <summary>Tells the player why the server has refused their message, and puts its text back into the input field.</summary>
    public void TakeBack(long id, Channel channel, Message? line, string reason, long bannedUntil)
    {
        if ((line is null || !m_Unanswered.Remove(id, channel, line)) && !HasEnded(id, channel)) ReturnToDraft(id, channel, line);
        switch (reason)
        {
            case ChatRefusal.BANNED:
                ChatBannedUntil = bannedUntil;
                ShowBan();
                break;
            case ChatRefusal.MUTED:
                Show("CHAT_MUTED_TITLE", Text.Key("CHAT_MUTED_PLAYER_MESSAGE"));
                break;
            case ChatRefusal.NOT_OWNED:
                Show("FAILED_SEND_STICKER_TITLE", Text.Key("FAILED_SEND_STICKER_MESSAGE"));
                // The player's list of items is outdated.
                _ = InventoryManager.Instance.Refresh();
                break;
            case ChatRefusal.TOO_FAST:
                ShowTooFast();
                break;
            default:
                Log.Warning($"A message was refused: {reason}.");
                break;
        }
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, data => ChatBannedUntil = HttpRecord.Read<ChatLimits>(data.All).BannedUntil);
        Hear(TimeEvents.OnSecondPassed, ReturnLost);
        Hear(GameEvents.OnLoginSuccessful, m_Unanswered.Restore);
    }

    /// <summary>Puts the text of messages back into the input field if the server hasn't answered them in time.</summary>
    private void ReturnLost()
    {
        foreach (var (id, channel, line) in m_Unanswered.TakeOverdue())
        {
            Log.Warning("The server hasn't answered a message.");
            ReturnToDraft(id, channel, line);
        }
    }

    private void ReturnToDraft(long id, Channel channel, Message? line)
    {
        if (line is not { Type: MessageType.Free } || (channel == Channel.Table ? FindChat(id, channel) : GetChat(id, channel)) is not { } chat) return;
        chat.Draft = $"{chat.Draft} {line.Value}".TrimStart();
        OnChatUpdated.Raise(chat);
    }

    private void ShowBan() => Show("CHAT_BANNED_TITLE", Text.Key("CHAT_BANNED", ("TIME", Days.Written(ChatBannedUntil))));

    private static void ShowTooFast() => Show("CHAT_TOO_FAST", Text.Key("CHAT_REFRAIN_FROM_SPAMMING"));

    private static void Show(string title, Text message) =>
        PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key(title), Message = message });
}
