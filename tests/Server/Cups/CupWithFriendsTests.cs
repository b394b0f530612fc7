/*
 * Tests how a cup's table fills up, holds seats for invited friends and treats connections that
 * are lost before the cup begins. Friends supplies two befriended players who are online, Sit
 * brings a player to a wheel for three, and switches decide when villagers may join; table
 * messages then tell what happened. Closing a line without a LEAVE request counts as a lost
 * connection. The tests share one server, so each one ends the break for the next.
 */
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Cups;

public class CupWithFriendsTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// The rows are the ways in which the hold on the seat ends: the friend takes it, 45 seconds
    /// pass, or the friend has already been at the table and left, after which nothing is held.
    /// </summary>
    [Theory]
    [InlineData("sits down")]
    [InlineData("lets 45 seconds pass")]
    [InlineData("has left again")]
    public async Task Villagers_leave_a_seat_free_until_the_invited_friend(string end)
    {
        await server.Switch("""{"switch":"bots","perTable":0,"break":true}""");
        var (ada, bo) = await Friends();
        using var table = await Sit(ada);
        await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = bo.Player.Id, gameId = $"{table.GameId}" });
        await bo.Wait(FriendEvents.GAME_INVITE);
        if (end == "has left again")
        {
            using var seat = await Sit(bo, table.GameId);
            // LEAVE goes out before the line closes, so this is a departure and not a lost
            // connection.
            await seat.Ask(TableRequest.LEAVE);
            await seat.Ping();
        }
        await server.Switch("""{"switch":"bots","perTable":8}""");
        await server.Ask(game =>
        {
            // The table is woken after the switch, so that it looks at its free seats with eight
            // villagers allowed.
            game.Floor.Find(table.GameId)!.Wake();
            return true;
        });
        using var friend = end == "has left again" ? null : await ComeLate();
        await table.Wait(TournamentCommands.ON_ENTRY_FEE);
        await server.Switch("""{"switch":"bots","perTable":0,"break":false}""");

        async Task<TablePlayer?> ComeLate()
        {
            await table.Wait(TableCommands.ON_PLAYER_ADD_TO_SEAT);
            await table.Ping();
            // Ada and one villager: the third seat stays free although more villagers may sit
            // down.
            Assert.Equal(2, await server.Ask(game => game.Floor.Find(table.GameId)!.Seats.Taken.Count()));
            if (end == "sits down") return await Sit(bo, table.GameId);
            // The friend's time runs out here, so a villager can take the seat and the caller gets
            // its entry fee message without the friend.
            await server.Switch("""{"switch":"clock","forwardSeconds":45}""");
            return null;
        }
    }

    /// <summary>One seat at a wheel for three is still free, and other villagers would take it immediately.</summary>
    [Fact]
    public async Task Villagers_leave_a_seat_free_until_the_invited_villager_comes()
    {
        await server.Switch("""{"switch":"bots","perTable":1,"break":true}""");
        using var ada = new SocialPlayer(server.Address, await server.NewGuest());
        await ada.Join();
        using var table = await Sit(ada);
        while (await Villagers() is []) await server.Pause(0.01);
        // The friend must be able to come: not seated at any table, and with a picture that nobody
        // at this one has.
        var friend = await server.Ask(game => Villager.All.First(villager =>
            !game.Floor.Village.IsSeated(villager.Id) && game.Floor.Find(table.GameId)!.Seats.Taken.All(seat => seat.Picture != villager.Picture)));
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = friend.Id, gameId = $"{table.GameId}" });
        // The invitation has to reach the server before more villagers are allowed, or another one
        // could take the last seat first.
        await ada.Ping();
        await server.Switch("""{"switch":"bots","perTable":8}""");
        await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        await table.Wait(TournamentCommands.ON_ENTRY_FEE);
        Assert.Contains(friend.Id, await Villagers());
        await server.Switch("""{"switch":"bots","perTable":0,"break":false}""");

        Task<int[]> Villagers() => server.Ask(game =>
            game.Floor.Find(table.GameId)!.Seats.Taken.Where(static seat => seat.IsBot).Select(static seat => seat.PlayerId).ToArray());
    }

    /// <summary>Both players wait at a wheel for three when one of them loses the connection. A villager has the third seat.</summary>
    [Fact]
    public async Task A_cup_begins_soon_without_a_player_whose_connection_is_lost()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"break":true}""");
        var (ada, bo) = await Friends();
        using var table = await Sit(ada);
        // Leaving the empty block closes bo's line without LEAVE. The log entry awaited next shows
        // that the server has noticed.
        using (await Sit(bo, table.GameId)) { }
        await server.WaitForLog($"Player {bo.Player.Id} is gone from table");
        await server.Switch("""{"switch":"bots","perTable":8}""");
        await server.Ask(game =>
        {
            game.Floor.Find(table.GameId)!.Wake();
            return true;
        });
        await table.Wait(TournamentCommands.ON_ENTRY_FEE);
        // Bo comes back after the start and is refused. The 50,000 chips below are a new guest's
        // full amount, so the 2,000 for the seat were not taken.
        var refused = await bo.Player.Ask("poker/play-game", new() { ["id"] = $"{table.GameId}", ["buyin"] = 2_000 });
        Assert.Equal((805, LostSeats.BEFORE_START), (refused.Int("messageCode"), refused.Text("languageKey")));
        Assert.Equal(50_000, (await server.Ask(game => game.Purse.Of(bo.Player.Id))).Chips);
        await server.Switch("""{"switch":"bots","perTable":0,"break":false}""");
    }

    /// <summary>Two of three players lose their connections, the second one when half of the first one's time is over.</summary>
    [Fact]
    public async Task Each_player_without_a_connection_has_time_to_return_to_a_cup()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"break":true}""");
        var (ada, bo) = await Friends();
        using var table = await Sit(ada);
        using (await Sit(bo, table.GameId)) { }
        await server.WaitForLog($"Player {bo.Player.Id} is gone from table");
        var cy = new SocialPlayer(server.Address, await server.NewGuest());
        // Cy's line closes a pause of 10 after bo's, so bo's time ends while cy still has about
        // half of theirs. One deadline for both would unseat cy as well.
        using (await Sit(cy, table.GameId)) await server.Pause(10);
        while (await IsSeated(bo)) await server.Pause(0.01);
        Assert.True(await IsSeated(cy));
        // The players leave, since the next test's cup would wait for them.
        foreach (var player in (SocialPlayer[])[ada, cy]) await player.Player.Ask(new LeaveTable { GameId = table.GameId });
        await server.Switch("""{"switch":"bots","break":false}""");

        Task<bool> IsSeated(SocialPlayer player) => server.Ask(game => game.Floor.Find(table.GameId)!.Seats.Of(player.Player.Id) is not null);
    }

    [Fact]
    public async Task The_countdown_stops_at_once_when_a_player_loses_their_connection_and_begins_again_when_they_are_back()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"pauses":true,"break":true}""");
        var (ada, bo) = await Friends();
        using var table = await Sit(ada);
        DateTimeOffset begin;
        using (await Sit(bo, table.GameId))
        {
            await server.Switch("""{"switch":"bots","perTable":8}""");
            await server.Ask(game =>
            {
                game.Floor.Find(table.GameId)!.Wake();
                return true;
            });
            await table.Wait(TournamentCommands.ON_WAIT_START_STARTED);
            // Taken while bo is still connected, so the range below covers the whole time from the
            // loss to the cancelled countdown.
            begin = server.Now;
        }
        Assert.True((await table.Wait<WaitStartEndedData>(TournamentCommands.ON_WAIT_START_ENDED)).cancelled);
        Assert.InRange((server.Now - begin).TotalSeconds, 0, 1);
        // With bo back the table is full again, and the new countdown must reach the new line,
        // too.
        using var back = await Sit(bo, table.GameId);
        await back.Wait(TournamentCommands.ON_WAIT_START_STARTED);
        await server.Switch("""{"switch":"bots","perTable":0,"pauses":false,"break":false}""");
    }

    [Fact]
    public async Task Villagers_leave_a_player_20_seconds_to_invite_a_friend_who_is_online()
    {
        await server.Switch("""{"switch":"bots","perTable":8,"pauses":true,"break":true}""");
        var (ada, bo) = await Friends();
        // If nothing used this connection any more, it could be closed at any moment.
        using var friend = bo;
        var begin = server.Now;
        using var table = await Sit(ada);
        await table.Wait(TournamentCommands.ON_WAIT_START_STARTED);
        // Measured from before ada sits down. Less than 20 would mean that villagers filled the
        // seats too early; the range up to 60 leaves room for their arrival.
        Assert.InRange((server.Now - begin).TotalSeconds, 20, 60);
        await server.Switch("""{"switch":"bots","perTable":0,"pauses":false,"break":false}""");
    }

    /// <summary>
    /// Both players have joined, and so are online, before the switch makes them friends.
    /// </summary>
    private async Task<(SocialPlayer, SocialPlayer)> Friends()
    {
        var (ada, bo) = (new SocialPlayer(server.Address, await server.NewGuest()), new SocialPlayer(server.Address, await server.NewGuest()));
        await ada.Join();
        await bo.Join();
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        return (ada, bo);
    }

    /// <summary>Sits down at a wheel for three players, a new one if <paramref name="game"/> is null.</summary>
    private async Task<TablePlayer> Sit(SocialPlayer player, int? game = null)
    {
        // The HTTP request names the table, and the separate line then sits down at it. The caller
        // must dispose the line.
        var table = new TablePlayer(server.Address, player.Player);
        await table.Sit((await player.Player.Ask("poker/play-game", new() { ["locationId"] = 3001, ["id"] = $"{game}", ["buyin"] = 2_000 })).Int("id"));
        return table;
    }
}
