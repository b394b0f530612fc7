using Quillfern.Engine;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>What the player has written to friends or to his club, until it comes back from the server.</summary>
internal sealed class UnansweredLines
{
    private const float LONGEST_WAIT = 10;

    /// <summary>By so many seconds the clocks of both sides may differ.</summary>
    private const long LENIENCE = 120;

    private readonly List<Sent> m_Sent = [];

    /// <summary>At a table nobody answers later.</summary>
    public void Add(Chat chat, Message line)
    {
        if (line.Type == MessageType.Free && chat.Channel != Channel.Table)
            m_Sent.Add(new(chat.ID, chat.Channel, line, TimeManager.Instance.GetLongServerTimeSeconds(), new Seconds(LONGEST_WAIT)));
    }

    /// <param name="told">As the server tells it, or gives it back. The same words of an earlier day are none of these.</param>
    public void Remove(long id, Channel channel, Message told)
    {
        if (told.Sender > 0 && told.Sender != UserManager.Instance.Information.UserID) return;
        var answered = m_Sent.FindIndex(sent => sent.Id == id && sent.Channel == channel && sent.Line.Value == told.Value
            && (told.Timestamp <= 0 || told.Timestamp >= sent.At - LENIENCE));
        if (answered >= 0) m_Sent.RemoveAt(answered);
    }

    public IReadOnlyList<(long Id, Channel Channel, Message Line)> Overdue => m_Sent.Count == 0
        ? []
        : [.. m_Sent.Where(static sent => sent.Limit.IsOver()).Select(static sent => (sent.Id, sent.Channel, sent.Line))];

    private sealed record Sent(long Id, Channel Channel, Message Line, long At, Seconds Limit);
}
