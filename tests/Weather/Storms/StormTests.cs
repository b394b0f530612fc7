/*
 * Runs one storm for each listed pair of fault and moment; with no assertion here, Endure must
 * throw to fail it.
 */
using Quillfern.Weather.Tests.Line;

namespace Quillfern.Weather.Tests.Storms;

public sealed class StormTests
{
    [Theory]
    [InlineData(Fault.Delay, Moment.Joining)]
    [InlineData(Fault.Cut, Moment.OwnTurn)]
    public void After_bad_weather_the_player_stands_where_the_server_has_him(Fault fault, Moment moment)
    {
        using var storm = new Storm();
        storm.Endure(fault, moment, seconds: 3, patience: 10);
    }
}
