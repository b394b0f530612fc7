using Quillfern.Engine;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

public enum Channel
{
    Table,
    Private,
    Community,
}

/// <summary>
/// A conversation with a friend, at a table or in the club. Its channel, together with the id of the friend, table or club, identifies it.
/// </summary>
/// <param name="pace">Limits how much the player writes in all conversations together.</param>
public sealed class Chat(long id, Channel channel, TalkPace pace)
{
    private const int MAX_CACHED_MESSAGES = 50;
    private const long HIDE_AFTER_SECONDS = 72 * 60 * 60;

    private readonly List<Message> m_Messages = [];
    private readonly SpamBrake m_Brake = new();
    private readonly long m_CreationTime = TimeManager.Instance.GetLongServerTimeSeconds();

    public long ID => id;
    public Channel Channel => channel;

    /// <summary>The oldest message comes first.</summary>
    public IReadOnlyList<Message> Messages => m_Messages;

    /// <summary>
    /// What the player has written but not sent. Drafts to friends and to the club are saved; those at a table are lost when the player
    /// leaves it.
    /// </summary>
    public string Draft
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (channel == Channel.Table) return;
            if (value.Length > 0) SaveAndLoadProxy.Instance.Save(KeyOf(channel, id), value);
            else SaveAndLoadProxy.Instance.Delete(KeyOf(channel, id));
        }
    } = channel == Channel.Table ? "" : SaveAndLoadProxy.Instance.Load(KeyOf(channel, id));

    /// <summary>Time up to which the player has read the conversation, in server seconds. 0 or -1 if they have never read it.</summary>
    public long LastReadTimestamp { get; set; } = -1;

    /// <summary>Number of unread messages, without the player's own.</summary>
    public int UnreadMessages => m_Messages.Count(IsUnread);

    /// <summary>Seconds until the player may write here again, after writing too fast.</summary>
    public float CooldownTimeLeft => Math.Max(m_Brake.TimeLeft(Now), (float)pace.TimeLeft(Now));

    /// <summary>
    /// Whether the conversation appears among the letters. If it has messages but no unread ones, it disappears three days after the player
    /// last read something new in it.
    /// </summary>
    public bool Visible =>
        m_Messages.Count == 0 || UnreadMessages > 0 || TimeManager.Instance.GetLongServerTimeSeconds() < LastReadTimestamp + HIDE_AFTER_SECONDS;

    public long LatestTime => m_Messages.Count > 0 ? m_Messages[^1].Timestamp : m_CreationTime;

    internal bool IsUnread(Message message) => message.Timestamp > LastReadTimestamp && !UserManager.Instance.IsUser(message.Sender);

    internal void Remove(Message message) => m_Messages.Remove(message);

    private static string KeyOf(Channel channel, long id) => $"draft{channel}{id}";
    private static double Now => Stage.Current.Time.Real;

    internal bool MayWriteNow() => pace.TimeLeft(Now) <= 0 && m_Brake.Pass(Now) && pace.Pass(Now);

    internal void Add(Message message)
    {
        // Some club messages arrive late, such as the result of a week, so each message is inserted by its time.
        m_Messages.Insert(channel == Channel.Community ? m_Messages.FindLastIndex(line => line.Timestamp <= message.Timestamp) + 1 : m_Messages.Count, message);
        // The oldest message is removed. Requests to join the club are removed only if nothing else is left, since they still have to be
        // answered.
        if (m_Messages.Count > MAX_CACHED_MESSAGES) m_Messages.RemoveAt(Math.Max(0, m_Messages.FindIndex(static line => line.Type != MessageType.RequestJoin)));
    }
}
