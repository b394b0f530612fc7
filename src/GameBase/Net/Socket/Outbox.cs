using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.GameBase.Net.Socket;

/// <summary>The server's answers to one request.</summary>
public sealed class Answers
{
    private readonly Dictionary<int, (string Command, SocketObject Payload)> m_All = [];

    public int Count => m_All.Count;

    /// <summary>Returns null if there is no answer of this name.</summary>
    public T? Find<T>(string command) where T : SocketRecord, new() =>
        m_All.Values.FirstOrDefault(answer => answer.Command == command).Payload is { } payload ? SocketRecord.Read<T>(payload) : null;

    /// <summary>Adds an answer. Returns false if the same answer has already arrived before.</summary>
    internal bool Add(string command, SocketObject payload) => m_All.TryAdd(payload.Int(NumberedRequest.ANSWER), (command, payload));
}

/// <summary>
/// Keeps requests that pay or say something, normally until the server has answered them. Each request has a number, and the server carries
/// out each number only once. So a request can safely be sent again when a lost connection has been replaced. A server that doesn't know such
/// numbers gets each request only once.
/// </summary>
public sealed class Outbox : Singleton<Outbox>
{
    /// <summary>Seconds that a caller waits for an answer. That is long enough to notice a lost connection and to replace it.</summary>
    public const float LONGEST_WAIT = 40;

    private const int MOST_KEPT = 20;

    private readonly List<Letter> m_Letters = [];

    /// <summary>
    /// Sends a request. If an equal request is still waiting for its answer, the caller gets that answer, and nothing is sent.
    /// </summary>
    /// <param name="line">A connection to the room that the request is for.</param>
    /// <param name="isNew">
    /// True if the request has to be sent even though an equal one is still waiting for its answer, for example when the player says the
    /// same twice.
    /// </param>
    /// <param name="lapses">
    /// Whether the request is worthless later, like a roll of dice. After a lost connection, it is only sent again if its caller is still
    /// waiting.
    /// </param>
    /// <param name="answer">
    /// The command that answers the request, by which the answer is recognised if the server doesn't know numbered requests. Null if the caller
    /// doesn't wait for it.
    /// </param>
    /// <returns>Null if there is no answer in time. Unless the request lapses, it is still sent again with the next connection.</returns>
    public Task<Answers?> Ask(
        BaseClientServerServiceComponent line, string command, SocketObject request, bool isNew = false, bool lapses = false, string? answer = null)
    {
        var text = request.ToJson();
        var letter = m_Letters.Find(known => known.IsFor(line) && known.Command == command && known.Text == text && !(isNew && known.IsAwaited));
        if (letter is { IsAwaited: true }) return ReplyTo(letter);
        if (letter is null)
        {
            if (m_Letters.Count >= MOST_KEPT) m_Letters.RemoveAll(static known => !known.IsAwaited);
            request[NumberedRequest.KEY] = $"{Guid.NewGuid():N}";
            m_Letters.Add(letter = new Letter(line.UserID, line.RoomID, command, text, request, lapses, answer));
        }
        var reply = letter.Reply = new();
        letter.Send(line);
        if (letter.IsAnswered) Complete(letter);
        else this.DelayedAction(() => reply.TrySetResult(null), LONGEST_WAIT);
        return ReplyTo(letter);
    }

    /// <summary>
    /// Returns a task that ends when the unanswered request with this command is answered, or when its caller has waited too long. Null if
    /// there is no such request.
    /// </summary>
    public Task? Awaited(BaseClientServerServiceComponent line, string command) =>
        m_Letters.Find(letter => letter.IsFor(line) && letter.Command == command && letter.IsAwaited)?.Reply.Task;

    protected override void OnCreate() => Hear(GameEvents.OnRestart, () => m_Letters.RemoveAll(static letter => letter.Lapses));

    /// <summary>
    /// Sends unanswered requests again when a new connection has joined their room. Deletes the requests of other players, those that are
    /// worthless by now, and those that must not be repeated.
    /// </summary>
    internal void SendAgain(BaseClientServerServiceComponent line)
    {
        m_Letters.RemoveAll(letter => letter.Player != line.UserID || letter.IsFor(line) && !letter.MayBeRepeated);
        foreach (var letter in m_Letters)
            if (letter.IsFor(line)) letter.Send(line);
    }

    private static Task<Answers?> ReplyTo(Letter letter)
    {
        ExternalCommunicationEvents.OnAsked.Raise(letter.Reply.Task);
        return letter.Reply.Task;
    }

    /// <summary>
    /// Records an answer. Returns false if listeners must not receive the message, because it is a repetition or only reports that a
    /// request is done.
    /// </summary>
    internal bool Accept(BaseClientServerServiceComponent line, string command, SocketObject payload)
    {
        if (!payload.Contains(NumberedRequest.KEY))
        {
            AcceptWithoutNumber(line, command, payload);
            return true;
        }
        var id = payload.Text(NumberedRequest.KEY);
        var letter = m_Letters.Find(known => known.Request.Text(NumberedRequest.KEY) == id);
        if (command != NumberedRequest.DONE) return letter?.Answers.Add(command, payload) == true;
        letter?.Expected = SocketRecord.Read<RequestDone>(payload).Answers;
        return false;
    }

    /// <summary>Records the message if it answers a request to a server that doesn't know numbered requests.</summary>
    private void AcceptWithoutNumber(BaseClientServerServiceComponent line, string command, SocketObject payload)
    {
        if (m_Letters.Find(known => known.GoesWithoutNumber && known.IsFor(line) && known.Answer == command) is not { } letter) return;
        letter.Answers.Add(command, payload);
        letter.Expected = 1;
    }

    /// <summary>
    /// Ends the wait of callers whose requests have been answered completely. Called after all listeners have received the latest message.
    /// </summary>
    internal void CompleteAnswered()
    {
        while (m_Letters.Find(static letter => letter.IsAnswered) is { } letter) Complete(letter);
    }

    private void Complete(Letter letter)
    {
        m_Letters.Remove(letter);
        letter.Reply.TrySetResult(letter.Answers);
    }

    private sealed class Letter(int player, string room, string command, string text, SocketObject request, bool lapses, string? answer)
    {
        public int Player => player;
        public string Command => command;

        /// <summary>The command that answers the request; null if unknown.</summary>
        public string? Answer => answer;

        /// <summary>The request as text, without its number. Requests with the same text count as equal.</summary>
        public string Text => text;
        public SocketObject Request => request;
        public Answers Answers { get; } = new();
        public TaskCompletionSource<Answers?> Reply { get; set; } = new();
        public bool Lapses => lapses;

        /// <summary>Number of answers that belong to the request. Unknown until the server reports that the request is done.</summary>
        public int Expected { get; set; } = int.MaxValue;

        public bool IsAnswered => Answers.Count >= Expected;

        public bool IsAwaited => !Reply.Task.IsCompleted;

        /// <summary>Whether the request was sent to a server that doesn't know numbered requests.</summary>
        public bool GoesWithoutNumber { get; private set; }

        /// <summary>
        /// Whether the request may be sent again over a new connection. A server that doesn't know its number would carry it out twice.
        /// </summary>
        public bool MayBeRepeated => !GoesWithoutNumber && (!lapses || IsAwaited);

        public bool IsFor(BaseClientServerServiceComponent line) => line.UserID == player && line.RoomID == room;

        /// <summary>Sends the request, unless the room hasn't been joined yet: <see cref="SendAgain"/> then follows.</summary>
        public void Send(BaseClientServerServiceComponent line)
        {
            if (!line.HasArrived) return;
            GoesWithoutNumber = !line.KnowsNumbers;
            // Such a server doesn't report that the request is done.
            if (GoesWithoutNumber && answer is null) Expected = 0;
            line.SendRequest(request, command);
        }
    }
}
