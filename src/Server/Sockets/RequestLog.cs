using Quillfern.Protocol.Sockets;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Sockets;

/// <summary>
/// Carries out a request with a number of its own once, however often it comes, over whichever line, and whether or not the server has ended
/// meanwhile: the number is stored together with the first thing that the request stores. When it comes again it gets its first answers.
/// </summary>
public sealed class RequestLog(Database database)
{
    /// <summary>Rows of a player: his requests and their answers.</summary>
    private const int KEPT = 400;

    private string m_Running = "";
    private int m_Answers;

    /// <summary>Whose request with a number is being carried out now; 0 for nobody's.</summary>
    public int Asker { get; private set; }

    /// <summary>A request without a number is just carried out.</summary>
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

    /// <summary>Keeps an answer to the request that is being carried out.</summary>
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
        database.Along(Save);
        try
        {
            work();
            // It has stored nothing, or has failed and will fail again.
            if (!isKept) database.Atomically(static () => { });
        }
        finally
        {
            (Asker, m_Running) = (0, "");
            database.Along(null);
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
