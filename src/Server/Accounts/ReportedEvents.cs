using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>
/// Stores the events that clients report for the developers of the game. Each event is stored once, by its own id, and the oldest are
/// deleted first.
/// </summary>
public sealed class ReportedEvents(Database database, ServerClock clock)
{
    private const int MOST_AT_ONCE = 100;
    private const int MOST_LETTERS = 4000;
    private const int KEPT = 10_000;

    public void AddTo(Commands commands) => commands[ReportEvents.PATH] = new(Save, IsOpen: true);

    private Result? Save(CommandCall call)
    {
        foreach (var text in HttpRecord.Read<ReportEvents>(call.Body).Events.Take(MOST_AT_ONCE))
        {
            if (text.Length > MOST_LETTERS || IdOf(text) is not { Length: > 0 } id) continue;
            database.Execute($"""
                INSERT INTO event (id, account, received_at, body) VALUES ({id}, {call.PlayerId}, {clock.Seconds}, {text})
                ON CONFLICT DO NOTHING
                """);
        }
        database.Execute($"DELETE FROM event WHERE rowid <= (SELECT max(rowid) FROM event) - {KEPT}");
        return null;
    }

    private static string IdOf(string text)
    {
        try
        {
            return JsonText.Parse(text).Text(ReportEvents.EVENT_ID);
        }
        catch (JsonException)
        {
            return "";
        }
    }
}
