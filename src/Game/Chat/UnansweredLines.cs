using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Net.Socket;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Chat;

/// <summary>
/// What the player has written to friends or to his club, until it comes back from the server. It outlives the program: what a killed one had not
/// sent stands on its line again.
/// </summary>
internal sealed class UnansweredLines
{
    /// <summary>By so many seconds the clocks of both sides may differ.</summary>
    private const long LENIENCE = 120;

    private const string KEY = "unansweredLines";

    /// <summary>By then the server has told after a start what it knows.</summary>
    private const float AFTER_A_START = 10;

    private readonly List<Sent> m_Sent = [];

    /// <summary>Takes those on which the last start has ended.</summary>
    public void Restore()
    {
        foreach (var kept in JsonText.Parse(SaveAndLoadProxy.Instance.Load(KEY, "{}")).Objects("lines"))
        {
            var line = new Message(kept.Text("line"), MessageType.Free);
            m_Sent.Add(new(kept.Long("id"), (Channel)kept.Int("channel"), line, kept.Long("at"), new Seconds(AFTER_A_START)));
        }
    }

    /// <summary>At a table nobody answers later.</summary>
    public void Add(Chat chat, Message line)
    {
        if (line.Type != MessageType.Free || chat.Channel == Channel.Table) return;
        m_Sent.RemoveAll(static sent => sent.IsReturned);
        m_Sent.Add(new(chat.ID, chat.Channel, line, TimeManager.Instance.GetLongServerTimeSeconds(), new Seconds(Outbox.LONGEST_WAIT)));
        Save();
    }

    /// <param name="told">As the server tells it, or gives it back. The same words of an earlier day are none of these.</param>
    /// <returns>Whether the player had it back by then, as if nobody had got it.</returns>
    public bool Remove(long id, Channel channel, Message told)
    {
        if (told.Sender > 0 && told.Sender != UserManager.Instance.Information.UserID) return false;
        var answered = m_Sent.FindIndex(sent => sent.Id == id && sent.Channel == channel && sent.Line.Value == told.Value
            && (told.Timestamp <= 0 || told.Timestamp >= sent.At - LENIENCE));
        if (answered < 0) return false;
        var isReturned = m_Sent[answered].IsReturned;
        m_Sent.RemoveAt(answered);
        Save();
        return isReturned;
    }

    /// <summary>Lines that the player gets back now.</summary>
    public IReadOnlyList<(long Id, Channel Channel, Message Line)> TakeOverdue()
    {
        if (m_Sent.Count == 0) return [];
        Sent[] overdue = [.. m_Sent.Where(static sent => !sent.IsReturned && sent.Limit.IsOver())];
        foreach (var sent in overdue) sent.IsReturned = true;
        if (overdue.Length > 0) Save();
        return [.. overdue.Select(static sent => (sent.Id, sent.Channel, sent.Line))];
    }

    /// <summary>What the player has back is kept where he writes.</summary>
    private void Save() => SaveAndLoadProxy.Instance.Save(KEY, JsonText.Print(new JsonObject
    {
        ["lines"] = new JsonArray([.. m_Sent.Where(static sent => !sent.IsReturned).Select(static sent =>
            new JsonObject { ["id"] = sent.Id, ["channel"] = (int)sent.Channel, ["line"] = sent.Line.Value, ["at"] = sent.At })]),
    }));

    private sealed record Sent(long Id, Channel Channel, Message Line, long At, Seconds Limit)
    {
        public bool IsReturned { get; set; }
    }
}
