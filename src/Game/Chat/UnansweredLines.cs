using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Socket;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Chat;

/// <summary>
/// Messages to friends or to the club that the server hasn't answered yet. They are saved: if the program is killed before a message is
/// sent, the next start puts its text back into the input field.
/// </summary>
internal sealed class UnansweredLines
{
    /// <summary>Seconds by which the game's clock and the server's clock may differ.</summary>
    private const long LENIENCE = 120;

    private const string KEY = "unansweredLines";

    /// <summary>
    /// Seconds after a start until messages from before count as lost. By then, the server has normally sent all conversations, with the
    /// messages that did arrive.
    /// </summary>
    private const float AFTER_A_START = 10;

    private readonly List<Sent> m_Sent = [];

    /// <summary>Loads the messages that were unanswered when the program last ended.</summary>
    public void Restore()
    {
        foreach (var kept in JsonText.Parse(SaveAndLoadProxy.Instance.Load(KEY, "{}")).Objects("lines"))
        {
            var line = new Message(kept.Text("line"), MessageType.Free);
            m_Sent.Add(new(kept.Long("id"), (Channel)kept.Int("channel"), line, kept.Long("at"), new Seconds(AFTER_A_START)));
        }
    }

    /// <summary>Remembers a text until the server answers. Texts for a table aren't remembered, since they are worthless later.</summary>
    public void Add(Chat chat, Message line)
    {
        if (line.Type != MessageType.Free || chat.Channel == Channel.Table) return;
        m_Sent.RemoveAll(static sent => sent.IsReturned);
        m_Sent.Add(new(chat.ID, chat.Channel, line, TimeManager.Instance.GetLongServerTimeSeconds(), new Seconds(Outbox.LONGEST_WAIT)));
        Save();
    }

    /// <param name="data">
    /// The message that the server has delivered or refused. It is compared by its text, and must not be much older than the stored one.
    /// </param>
    /// <returns>Whether the text had already been put back into the input field, because the message seemed lost.</returns>
    public bool Remove(long id, Channel channel, Message data)
    {
        if (data.Sender > 0 && !UserManager.Instance.IsUser(data.Sender)) return false;
        var answered = m_Sent.FindIndex(sent => sent.Id == id && sent.Channel == channel && sent.Line.Value == data.Value
            && (data.Timestamp <= 0 || data.Timestamp >= sent.At - LENIENCE));
        if (answered < 0) return false;
        var isReturned = m_Sent[answered].IsReturned;
        m_Sent.RemoveAt(answered);
        Save();
        return isReturned;
    }

    /// <summary>Removes the messages of a conversation that has ended. Their text doesn't return to the input field.</summary>
    public void RemoveAll(long id, Channel channel)
    {
        if (m_Sent.RemoveAll(sent => sent.Id == id && sent.Channel == channel) > 0) Save();
    }

    /// <summary>Returns messages that the server hasn't answered in time. Their text has to be put back into the input field.</summary>
    public IReadOnlyList<(long Id, Channel Channel, Message Line)> TakeOverdue()
    {
        if (m_Sent.Count == 0) return [];
        Sent[] overdue = [.. m_Sent.Where(static sent => !sent.IsReturned && sent.Limit.IsOver())];
        foreach (var sent in overdue) sent.IsReturned = true;
        if (overdue.Length > 0) Save();
        return [.. overdue.Select(static sent => (sent.Id, sent.Channel, sent.Line))];
    }

    /// <summary>
    /// Saves the unanswered messages. Those whose text is back in the input field are left out, since they are saved as drafts.
    /// </summary>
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
