using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Calendar;

public sealed class CalendarTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(5, 20, "")]
    [InlineData(5, 28, "Garden")]
    [InlineData(8, 31, "Garden")]
    [InlineData(9, 1, "")]
    [InlineData(11, 25, "Winter")]
    [InlineData(1, 7, "")]
    public async Task The_first_screens_show_the_garden_in_summer_and_snow_in_winter(int month, int day, string look)
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"plan","kind":"dynamicLoader"}""");
        var now = server.Now;
        var noon = new DateTimeOffset(now.Year + 1, month, day, 12, 0, 0, TimeSpan.Zero);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(long)(noon - now).TotalSeconds}}}""");
        var told = HttpRecord.Read<GameEventsResult>(await player.Ask(new GetGameEvents().Path));
        Assert.Equal(look, string.Join(' ', told.Events[GameEventKinds.LOADING_SCREEN].Select(static one => one.LoaderType)));
    }
}
