using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Net.Socket;

/// <summary>What the server has told in answer to one request.</summary>
public sealed class Answers
{
    private readonly Dictionary<int, (string Command, SocketObject Payload)> m_All = [];

    public int Count => m_All.Count;

    /// <summary>Null when there was no answer of this name.</summary>
    public T? Find<T>(string command) where T : SocketRecord, new() =>
        m_All.Values.FirstOrDefault(answer => answer.Command == command).Payload is { } payload ? SocketRecord.Read<T>(payload) : null;

    /// <summary>False for an answer that is known.</summary>
    internal bool Add(string command, SocketObject payload) => m_All.TryAdd(payload.Int(NumberedRequest.ANSWER), (command, payload));
}

/// <summary>
/// Requests that pay or say something. Each bears a number by which the server carries it out once, so it is sent again over each new line
/// to the same place until it has been answered.
/// </summary>
public sealed class Outbox : Singleton<Outbox>
{
    /// <summary>Long enough for a line that has to be missed first, and made anew.</summary>
    public const float LONGEST_WAIT = 40;

    private const int MOST_KEPT = 20;

    private readonly List<Letter> m_Letters = [];

    /// <summary>Sends a request, or waits for the same one that is on its way.</summary>
    /// <param name="line">To the place that is meant.</param>
    /// <param name="isNew">It is meant once more, though the same is on its way. One for which nobody waits any more is still the same.</param>
    /// <param name="lapses">It is worth nothing later, as a throw of dice: it is sent again only while somebody waits for it.</param>
    /// <returns>Null when nothing has come for long. It is carried out all the same as soon as there is a line, unless it lapses.</returns>
    public Task<Answers?> Ask(BaseClientServerServiceComponent line, string command, SocketObject request, bool isNew = false, bool lapses = false)
    {
        var text = request.ToJson();
        var letter = m_Letters.Find(known => known.IsFor(line) && known.Command == command && known.Text == text && !(isNew && known.IsAwaited));
        if (letter is { IsAwaited: true }) return ReplyTo(letter);
        if (letter is null)
        {
            if (m_Letters.Count >= MOST_KEPT) m_Letters.RemoveAll(static known => !known.IsAwaited);
            request[NumberedRequest.KEY] = $"{Guid.NewGuid():N}";
            m_Letters.Add(letter = new Letter(line.UserID, line.RoomID, command, text, request, lapses));
        }
        var reply = letter.Reply = new();
        letter.Send(line);
        this.DelayedAction(() => reply.TrySetResult(null), LONGEST_WAIT);
        return ReplyTo(letter);
    }

    /// <summary>The end of a request that is on its way; null when there is none.</summary>
    public Task? Awaited(BaseClientServerServiceComponent line, string command) =>
        m_Letters.Find(letter => letter.IsFor(line) && letter.Command == command && letter.IsAwaited)?.Reply.Task;

    protected override void OnCreate() => Hear(GameEvents.OnRestart, () => m_Letters.RemoveAll(static letter => letter.Lapses));

    /// <summary>A new line has reached its place, and tells how things stand there. What another player has asked is none of its business.</summary>
    internal void SendAgain(BaseClientServerServiceComponent line)
    {
        m_Letters.RemoveAll(letter => letter.Player != line.UserID || letter.IsFor(line) && letter is { Lapses: true, IsAwaited: false });
        foreach (var letter in m_Letters)
            if (letter.IsFor(line)) letter.Send(line);
    }

    private static Task<Answers?> ReplyTo(Letter letter)
    {
        ExternalCommunicationEvents.OnAsked.Raise(letter.Reply.Task);
        return letter.Reply.Task;
    }

    /// <summary>False for an answer that has come before, and for the news that a request is done.</summary>
    internal bool Accept(string command, SocketObject payload)
    {
        if (!payload.Contains(NumberedRequest.KEY)) return true;
        var id = payload.Text(NumberedRequest.KEY);
        var letter = m_Letters.Find(known => known.Request.Text(NumberedRequest.KEY) == id);
        if (command != NumberedRequest.DONE) return letter?.Answers.Add(command, payload) == true;
        letter?.Expected = SocketRecord.Read<RequestDone>(payload).Answers;
        return false;
    }

    /// <summary>Called when everybody has heard what has come.</summary>
    internal void CompleteAnswered()
    {
        while (m_Letters.Find(static letter => letter.IsAnswered) is { } letter)
        {
            m_Letters.Remove(letter);
            letter.Reply.TrySetResult(letter.Answers);
        }
    }

    private sealed class Letter(int player, string room, string command, string text, SocketObject request, bool lapses)
    {
        public int Player => player;
        public string Command => command;

        /// <summary>Without the number.</summary>
        public string Text => text;
        public SocketObject Request => request;
        public Answers Answers { get; } = new();
        public TaskCompletionSource<Answers?> Reply { get; set; } = new();
        public bool Lapses => lapses;

        /// <summary>Of answers, once the server has told that it is done.</summary>
        public int Expected { get; set; } = int.MaxValue;

        public bool IsAnswered => Answers.Count >= Expected;

        public bool IsAwaited => !Reply.Task.IsCompleted;

        public bool IsFor(BaseClientServerServiceComponent line) => line.UserID == player && line.RoomID == room;

        public void Send(BaseClientServerServiceComponent line) => line.SendRequest(request, command);
    }
}
