using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Tips;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Tips;

namespace Quillfern.Server.Tests.Tips;

public sealed class TipTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_tip_is_one_small_blind_less()
    {
        using var duel = new Duel(await server.Seat([0, 1]));
        var (actor, other) = await duel.NextTurn();
        var told = await Tip(other);
        Assert.Equal((true, other.Seat, 50), (told.isTaken, told.seatIndex, told.tipAmount));
        Assert.Equal(told.updatedChipsBankValue, SocketRecord.Read<TipTheDealerData>((await actor.Wait(TipCommands.GIVEN)).Payload).updatedChipsBankValue);
        await actor.Act(PokerPlayer.Action.CALL);
        await duel.PlayHand();
        Assert.Equal(
            20_000 - 50, await server.Ask(game => game.Floor.Find(other.GameId)!.Seats.Taken.Sum(static seat => seat.Stack + (seat.Hand?.PutIn ?? 0))));

        // The tip is stored at once, so a crash of the server doesn't bring it back.
        Assert.Equal(20_000 - 50, await server.Ask(game =>
            game.Accounts.Get(actor.Player.Id).ChipsAtTables + game.Accounts.Get(other.Player.Id).ChipsAtTables));
    }

    [Fact]
    public async Task A_player_who_tips_in_their_own_turn_can_bet_as_much_less()
    {
        using var duel = new Duel(await server.Seat([0, 1]));
        var (actor, _) = await duel.NextTurn();
        var left = (await Tip(actor)).updatedChipsBankValue;
        // The answer to a raise that costs too much describes the turn again.
        await actor.Act(PokerPlayer.Action.RAISE, left + 1);
        var turn = SocketRecord.Read<PokerTurnStartData>((await actor.Wait(TableCommands.ON_TURN_START)).Payload);
        Assert.Equal((left, left), (turn.ChipsAmount, turn.MaxRaise));
        await actor.Act(PokerPlayer.Action.RAISE, left);
        Assert.Equal(0, SocketRecord.Read<PokerMoveData>((await actor.Wait(TableCommands.ON_MOVE)).Payload).chipsLeft);
    }

    [Fact]
    public async Task A_tip_that_can_not_be_stored_costs_nothing()
    {
        using var duel = new Duel(await server.Seat([0, 1]));
        var (_, other) = await duel.NextTurn();
        await server.Ask(game =>
        {
            var table = game.Floor.Find(other.GameId)!;
            var seat = table.Seats.Of(other.Player.Id)!;
            var before = (seat.Chips, seat.Stack);
            game.Database.AddToNextTransaction(static () => throw new IOException("The disk is full."));
            Assert.Throws<IOException>(() => table.Ask(seat, TipCommands.GIVE, []));
            Assert.Equal(before, (seat.Chips, seat.Stack));
            return true;
        });
        await other.Ping();
        Assert.DoesNotContain(other.Arrived, static message => message.Command == TipCommands.GIVEN);
    }

    [Fact]
    public async Task A_refused_tip_is_answered_after_all_earlier_messages()
    {
        using var duel = new Duel(await server.Seat([0, 1]));
        var (actor, _) = await duel.NextTurn();
        await server.Switch("""{"switch":"bots","pauses":true}""");
        await server.Ask(game =>
        {
            var table = (CashTable)game.Floor.Find(actor.GameId)!;
            var seat = table.Seats.Of(actor.Player.Id)!;
            Assert.True(table.TryTip(seat, seat.Stack - 1));
            var announcer = table.Announcer;
            announcer.Send("first", new EmptyRecord(), pause: 0.5);
            announcer.Send("second", new EmptyRecord());
            return true;
        });
        Assert.False((await Tip(actor)).isTaken);
        Assert.Contains(actor.Received, static message => message.Command == "second");
        await server.Switch("""{"switch":"bots","pauses":false}""");
    }

    /// <summary>Players tip when they have won, and wait for the answer.</summary>
    [Fact]
    public async Task A_tip_is_answered_while_the_table_still_shows_who_has_won()
    {
        using var duel = new Duel(await server.Seat([0, 1]));
        var (actor, _) = await duel.NextTurn();
        await server.Switch("""{"switch":"bots","pauses":true}""");
        await server.Ask(game =>
        {
            var table = (CashTable)game.Floor.Find(actor.GameId)!;
            var played = new PlayedHand(actor.GameId, "", 0, 100, 0, []);
            played.TellAll("gain", new EmptyRecord());
            table.Announcer.Send("result", new EmptyRecord(), pause: 2);
            table.Announcer.Send(played);
            return true;
        });
        await actor.Wait("result");
        Assert.True((await Tip(actor)).isTaken);
        Assert.DoesNotContain(actor.Received, static message => message.Command == "gain");
        await actor.Wait("gain");
        await server.Switch("""{"switch":"bots","pauses":false}""");
    }

    [Fact]
    public async Task A_villager_who_wins_a_large_pot_tips_the_dealer_from_their_own_stack()
    {
        using var table = (await server.Seat([0]))[0];
        await server.Ask(static game => game.Features.Get<TipsFeature>()!.VillagersShare = 1);
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.GameId}},"button":0,"stacks":[5000,5000],"cards":"As 2c Ad 7d 3c 4d 9s Jc Kd",
             "moves":[[1,3,0],[1,3,0],[1,3,0],[1,3,0]]}
            """);
        await server.Switch("""{"switch":"bots","perTable":1,"pauses":true}""");
        await table.Wait(TableCommands.ON_TURN_START);
        await table.Act(PokerPlayer.Action.RAISE, 2_950);
        await table.CallToTheEnd();
        var told = SocketRecord.Read<TipTheDealerData>((await table.Wait(TipCommands.GIVEN)).Payload);
        Assert.Equal((true, 1, 50, 8_000 - 50), (told.isTaken, told.seatIndex, told.tipAmount, told.updatedChipsBankValue));
        var next = await table.Wait(TableCommands.ON_NEWHAND_STARTED);
        Assert.Equal([2_000, 8_000 - 50], SocketRecord.Read<PokerNewHandData>(next.Payload).playerData.Take(2).Select(static seat => seat.chips));
        await server.Ask(static game => game.Features.Get<TipsFeature>()!.VillagersShare = 0.25);
        await server.Switch("""{"switch":"bots","perTable":0,"pauses":false}""");
    }

    private static async Task<TipTheDealerData> Tip(TablePlayer player)
    {
        await player.Ask(TipCommands.GIVE);
        return SocketRecord.Read<TipTheDealerData>((await player.Wait(TipCommands.GIVEN)).Payload);
    }
}
