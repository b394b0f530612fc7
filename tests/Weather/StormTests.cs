using Quillfern.Shared.Line;
using Quillfern.Shared.Storms;

namespace Quillfern.Weather.Tests;

/// <summary>Plays a few faults; <c>bench/Weather storms</c> plays every fault at every moment, and for longer.</summary>
public sealed class StormTests
{
    [Theory]
    [InlineData(Fault.Silence, Moment.Configuration)]
    [InlineData(Fault.Status500, Moment.LogIn)]
    [InlineData(Fault.Cut, Moment.Joining)]
    [InlineData(Fault.Repeats, Moment.OwnTurn)]
    [InlineData(Fault.WrongSize, Moment.OwnTurn)]
    [InlineData(Fault.MissingField, Moment.OwnTurn)]
    public void Soon_after_a_fault_of_the_connection_game_and_server_agree_again(Fault fault, Moment moment)
    {
        using var storm = new Storm();
        storm.Endure(fault, moment, seconds: 2, patience: 10);
    }
}
