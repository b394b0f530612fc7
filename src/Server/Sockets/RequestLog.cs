using Quillfern.Protocol.Sockets;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Sockets;

/// <summary>
/// Carries out each numbered request only once, even if it comes again over another connection or after a restart of the server. The number
/// is stored in the first transaction of the request, so whatever must happen exactly once belongs in that transaction. A repeated request
/// gets its first answers again.
/// </summary>
public sealed class RequestLog(Database database)
{
    /// <summary>The most rows that are kept for a player. Each is a request or an answer.</summary>
    private const int KEPT = 400;

    private string m_Running = "";
    private int m_Answers;

    /// <summary>The player whose numbered request is being carried out, 0 for none.</summary>
    public int Asker { get; private set; }

    /// <summary>
    /// Carries out a request, or repeats its answers if it was carried out before. A request without a number is always carried out.
    /// </summary>
    public void CarryOut(Line line, SocketObject request, Action work)
    {
        var id = request.Text(NumberedRequest.KEY);
        if (id.Length is 0 or > NumberedRequest.LONGEST)
        {
            work();
            return;
        }
        if (database.Number($"SELECT count(*) FROM request WHERE account = {line.PlayerId} AND id = {id} AND message IS NULL") == 0)
            Begin(line.PlayerId, id, work);
        else foreach (var answer in AnswersOf(line.PlayerId, id)) line.Send(Read(answer));
        line.Send(NumberedRequest.DONE, new RequestDone { RequestId = id, Answers = AnswersOf(line.PlayerId, id).Count });
    }

    /// <summary>Stores an answer to the request that is being carried out.</summary>
    /// <returns>The answer with the request's number.</returns>
    public Outgoing Record(string command, SocketRecord record)
    {
        var payload = record.ToSocketObject();
        (payload[NumberedRequest.KEY], payload[NumberedRequest.ANSWER]) = (m_Running, ++m_Answers);
        var answer = new Outgoing(new ExtensionMessage(command, payload));
        database.Execute($"INSERT INTO request (account, id, message) VALUES ({Asker}, {m_Running}, {answer.Frame})");
        return answer;
    }

    private void Begin(int player, string id, Action work)
    {
        var isKept = false;
        (Asker, m_Running, m_Answers) = (player, id, 0);
        database.AddToNextTransaction(Save);
        try
        {
            work();
            // The request has stored nothing, so nothing has stored its number yet.
            if (!isKept) database.Atomically(static () => { });
        }
        finally
        {
            (Asker, m_Running) = (0, "");
            database.AddToNextTransaction(null);
        }

        void Save()
        {
            isKept = true;
            database.Execute($"INSERT INTO request (account, id) VALUES ({player}, {id})");
            database.Execute($"""
                DELETE FROM request WHERE account = {player}
                AND rowid <= (SELECT rowid FROM request WHERE account = {player} ORDER BY rowid DESC LIMIT 1 OFFSET {KEPT})
                """);
        }
    }

    private List<byte[]> AnswersOf(int player, string id) => database.Query(
        $"SELECT message FROM request WHERE account = {player} AND id = {id} AND message IS NOT NULL ORDER BY rowid", static row =>
            row.GetFieldValue<byte[]>(0));

    private static Envelope Read(byte[] answer)
    {
        var reader = new FrameReader();
        reader.Append(answer);
        return reader.TryRead(out var message) ? Envelope.Read(message) : throw new InvalidDataException("An answer was not stored as a whole.");
    }
}
