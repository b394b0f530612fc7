using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tests;

public sealed class ReportedEventsTests
{
    [Fact]
    public void Events_are_kept_once_whatever_else_is_sent_with_them()
    {
        using var database = new Database(":memory:");
        var commands = new Commands();
        new ReportedEvents(database, new ServerClock(TimeProvider.System)).AddTo(commands);
        var events = new JsonArray("""{"event_id":"a"}""", "{", """{"event_id":"a"}""", 7, null,
            """{"event_type":"no id"}""", """{"event_id":"b","x":"'; DROP TABLE event"}""");
        var request = JsonText.Parse(JsonText.Print(new JsonObject { ["events"] = events }));
        for (var i = 0; i < 2; i++) Assert.Null(commands.Find("user/do-kafka-event")!.Handle(new CommandCall(request, null)));
        Assert.Equal(2, database.Number($"SELECT count(*) FROM event"));
    }
}
