using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Cups;

public class SpinAndPlayTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(2_000, 240, 0, 240, new long[] { 1_300, 100, 100 })]
    [InlineData(50_000, 2, 0, 480, new long[] { 1_300, 100, 100 })]
    [InlineData(10_000, 5, 1, 120, new long[] { 500, 900, 100 })]
    [InlineData(10_000, 5, 2, 60, new long[] { 100, 900, 500 })]
    public async Task The_winner_takes_what_the_wheel_has_drawn_and_nobody_else_is_paid(long buyIn, long multiple, int place, int xp, long[] stacks)
    {
        await server.Switch($$"""{"switch":"prize","saloonId":3001,"multi":{{multiple}}}""");
        using var table = await CupTable.Begin(server, 3001, buyIn);
        var spin = new SpinAndPlaySpinData((await table.Line.Wait(TournamentCommands.ON_SPIN_AND_PLAY_SPIN)).Payload);
        Assert.Equal((buyIn * multiple, 1), (spin.prize, spin.prizes.Count(slice => slice.prize == spin.prize)));
        Assert.Equal(50_000 - buyIn, await table.Chips());

        await table.PlayOneHand(stacks, wins: place == 0);
        var result = await table.PlayToTheEnd();

        var prize = place == 0 ? buyIn * multiple : 0;
        Assert.Equal((place, prize, 50_000 - buyIn + prize), (result.place, result.prize, result.bank?.Chips));
        Assert.Equal(result.bank?.Chips, await table.Chips());
        Assert.Equal(xp, table.PlaceXp);
    }

    [Fact]
    public async Task Only_who_has_paid_as_much_shares_a_wheel()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"break":true}""");
        using var first = await server.NewGuest();
        using var second = await server.NewGuest();
        using var third = await server.NewGuest();
        var games = new List<int>();
        foreach (var (player, buyIn) in new[] { (first, 2_000), (second, 10_000), (third, 2_000) })
            games.Add((await player.Ask("poker/play-game", new() { ["locationId"] = 3001, ["buyin"] = buyIn })).Int("id"));
        Assert.Equal((games[0], true), (games[2], games[0] != games[1]));
        Assert.Equal(803, (await first.Ask("poker/play-game", new() { ["locationId"] = 3001, ["buyin"] = 3_000 })).Int("messageCode"));
    }
}
