/*
 * Checks that a request which carries a number takes effect once, however often it is sent. Ask
 * and Send write the number into the payload, and Ask also waits for the server's message that
 * this number is done. The tests repeat a number after a restart, over a new line or after a
 * failure, and compare chips and answers with those of the first time.
 */
using Microsoft.Data.Sqlite;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Tips;
using Quillfern.Server.Tables;
using Quillfern.Server.Tests.Blackjack;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public sealed class NumberedRequestTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>The request is repeated after a kill of the server and after a new log-in, too.</summary>
    [Fact]
    public async Task A_throw_that_is_asked_for_again_is_the_first_one_and_costs_nothing_more()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":2,"chips":10000}""");
        // The bet of 1,000 wins: 10,000 chips become 13,000. The repetition below is offered the
        // dice 0, 0, 0, and must still return 2, 2, 5 and leave the chips alone.
        var (first, chips) = await Throw(player, "one", [2, 2, 5]);
        Assert.Equal((true, 13_000), (first.success, chips));
        await server.Restart();
        await player.LogIn();
        var (again, after) = await Throw(player, "one", [0, 0, 0]);
        Assert.Equal([2, 2, 5], again.rolls);
        Assert.Equal(13_000, after);
        // A request with another number is a new roll, and gets the dice that the test has prepared.
        Assert.Equal(12_000, (await Throw(player, "two", null)).Chips);
    }

    [Fact]
    public async Task Chips_that_are_bought_again_over_a_new_line_are_bought_once()
    {
        using var guest = await BlackjackGuest.Come(server, 0);
        await guest.Sit();
        // The chips at the table and in the bank add up to 50,000 throughout. The second "one"
        // must leave the stack at 15,000, and "two" adds another 5,000.
        foreach (var (id, stack) in new[] { ("one", 15_000), ("one", 15_000), ("two", 20_000) })
        {
            await Ask(guest.Table, TableRequest.REBUY, new RebuyRequest { Buyin = 5_000 }, id);
            Assert.Equal((stack, 50_000 - stack), ((await guest.Return()).Players.Single().UserChips, await guest.Bank()));
        }
    }

    [Fact]
    public async Task A_tip_that_was_not_stored_is_given_when_it_is_asked_for_again()
    {
        // This test needs a server of its own, because FailingOnce has to stand second, after the
        // first feature and before the one for tips.
        var failing = new ServerFixture { Features = [Features.All[0], static _ => new FailingOnce(), .. Features.All.Skip(1)] };
        await failing.InitializeAsync();
        using (var duel = new Duel(await failing.Seat([0, 1])))
        {
            var (_, other) = await duel.NextTurn();
            // Sent without waiting for the end of the request, since the failed try is answered by
            // an error.
            await Send(other, TipCommands.GIVE, new EmptyRecord(), "one");
            Assert.Equal(843, await other.Error());
            await Ask(other, TipCommands.GIVE, new EmptyRecord(), "one");
            // Single also proves that both tries together have brought one tip.
            Assert.True(SocketRecord.Read<TipTheDealerData>(other.Received.Single(static message => message.Command == TipCommands.GIVEN).Payload).isTaken);
        }
        await failing.DisposeAsync();
    }

    /// <summary>Sends a request with this number, and waits until the server has sent all answers to it.</summary>
    private static async Task Ask(LinePlayer line, string command, SocketRecord request, string id)
    {
        await Send(line, command, request, id);
        await line.Wait(NumberedRequest.DONE, done => done.Text(NumberedRequest.KEY) == id);
    }

    private static Task Send(LinePlayer line, string command, SocketRecord request, string id)
    {
        var payload = request.ToSocketObject();
        payload[NumberedRequest.KEY] = id;
        return line.Send(new ExtensionMessage(command, payload));
    }

    private async Task<(LuckyDiceRoll Roll, long Chips)> Throw(HttpPlayer player, string id, int[]? next)
    {
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        if (next is not null) await server.Switch($$"""{"switch":"luckyDice","userId":{{player.Id}},"rolls":[{{string.Join(',', next)}}]}""");
        await Ask(line, LuckyDiceCommands.ROLL, new RollLuckyDice { bets = [new() { index = 2, chips = [new() { value = 1_000, amount = 1 }] }] }, id);
        // The line was opened for this throw and Ask has waited for all answers, so exactly one
        // roll can be in the list.
        var answer = line.Received.Single(static message => message.Command == LuckyDiceCommands.ROLLED).Payload;
        Assert.Equal(id, answer.Text(NumberedRequest.KEY));
        return (SocketRecord.Read<LuckyDiceRoll>(answer), await server.Ask(game => game.Purse.Of(player.Id).Chips));
    }

    /// <summary>Ends the first tip as if the server had stopped between the first feature and the one for tips.</summary>
    private sealed class FailingOnce : Feature
    {
        private const int BROKEN_DISK = 10;

        private bool m_HasFailed;

        public override string Name => "failing_once";

        public override bool Handle(Table table, Seat seat, string command, SocketObject payload)
        {
            if (m_HasFailed || command != TipCommands.GIVE) return false;
            // Set before the exception, so that the repeated tip passes on to the features behind
            // this one.
            m_HasFailed = true;
            throw new SqliteException("The disk fails.", BROKEN_DISK);
        }
    }
}
