using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Friends;

public sealed class FriendsTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_request_by_code_makes_two_players_friends_until_one_of_them_ends_it()
    {
        using var ada = await Come();
        using var bo = await Come();
        Assert.Equal(FriendRefusal.NOBODY, (await Request(ada, "NOSUCHCD")).Message);
        Assert.Equal(FriendRefusal.ONESELF, (await Request(ada, await CodeOf(ada))).Message);

        var sent = await Request(ada, (await CodeOf(bo)).ToLowerInvariant());
        Assert.True(sent.IsDone);
        Assert.Equal($"Guest{bo.Player.Id}", sent.UserName);
        Assert.Equal(FriendRefusal.TOO_SOON, (await Request(ada, await CodeOf(bo))).Message);

        await bo.Wait(NoticeEvents.ON_UPDATED);
        var letter = (await Letters(bo)).Single();
        Assert.Equal((FriendNotices.REQUEST, ada.Player.Id), (letter.Type, letter.User.ID));
        // Only the letter's receiver can accept it.
        Assert.False((await Ask(ada, new AcceptRequest { Id = letter.Id })).IsDone);
        Assert.True((await Ask(bo, new AcceptRequest { Id = letter.Id })).IsDone);
        Assert.Empty((await Letters(bo)));
        foreach (var (own, other) in ((SocialPlayer, SocialPlayer)[])[(ada, bo), (bo, ada)])
        {
            await own.Wait(FriendEvents.ON_UPDATED);
            Assert.Equal([other.Player.Id], (await FriendsOf(own)).Select(friend => friend.UserId));
            await own.WaitForFriend(other.Player.Id);
            // In the clubs, games look for friends in this list. It always has the player's own entry, too.
            await own.Wait(PlayerStatusUpdate.NAME, told => UsersIn(told).SequenceEqual([other.Player.Id, own.Player.Id]));
        }
        Assert.Equal(FriendRefusal.FRIENDS_ALREADY, (await Request(ada, await CodeOf(bo))).Message);
        Assert.Equal(FriendNotices.REQUEST_ACCEPTED, (await Letters(ada)).Single().Type);

        var told = TimesToldOfLetters();
        await Ask(bo, new DeleteFriend { FriendId = ada.Player.Id });
        await ada.Wait(FriendEvents.ON_UPDATED);
        var gone = await ada.Wait(PlayerStatusUpdate.NAME, static told => SocketRecord.Read<PlayerStatusUpdate>(told).removeUser);
        Assert.Equal([bo.Player.Id], UsersIn(gone.Payload));
        // Some games take a list without the player's own entry as the end of their application to a club, so that entry follows at once.
        await ada.Ping();
        Assert.Equal([ada.Player.Id], UsersIn(ada.Arrived.Last(static call => call.Command == PlayerStatusUpdate.NAME).Payload));
        Assert.False(ada.IsFriend(bo.Player.Id));
        Assert.Empty(await FriendsOf(ada));
        Assert.Empty(await Letters(ada));
        Assert.Equal(told + 1, TimesToldOfLetters());

        int TimesToldOfLetters() => ada.Received.Count(static call => call.Command == NoticeEvents.ON_UPDATED);

        static IEnumerable<int> UsersIn(SocketObject told) =>
            SocketRecord.Read<PlayerStatusUpdate>(told).userUpdateList.Select(static user => user.userId);
    }

    /// <summary>The letter appears on the screen after each log-in.</summary>
    [Fact]
    public async Task An_accepted_request_is_reported_until_the_player_has_known_it_for_a_day()
    {
        using var ada = await Come();
        using var bo = await Come();
        await Request(ada, await CodeOf(bo));
        await Ask(bo, new AcceptRequest { Id = (await Letters(bo)).Single().Id });
        // At first, the player is away for a week.
        foreach (var (days, letters) in ((int, int)[])[(7, 1), (0, 1), (1, 0)])
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * SecondsIn.DAY}}}""");
            await ada.Player.Ask(new GetGameData().Path);
            Assert.Equal(letters, (await Letters(ada)).Count(static letter => letter.Type == FriendNotices.REQUEST_ACCEPTED));
        }
    }

    [Fact]
    public async Task A_refused_request_can_be_repeated_after_a_day_and_mutual_requests_need_no_answer()
    {
        using var ada = await Come();
        using var bo = await Come();
        await Request(ada, await CodeOf(bo));
        await Ask(bo, new DeleteNotification { Id = (await Letters(bo)).Single().Id });
        Assert.Equal(FriendRefusal.TOO_SOON, (await Request(ada, await CodeOf(bo))).Message);
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        var first = await Request(ada, await CodeOf(bo));
        Assert.Equal((true, false), (first.IsDone, first.AreFriends));

        var second = await Request(bo, await CodeOf(ada));
        Assert.Equal((true, true), (second.IsDone, second.AreFriends));
        Assert.Single(await FriendsOf(ada));
        Assert.Empty((await Letters(bo)));
    }

    [Fact]
    public async Task A_friend_whose_purse_has_grown_without_a_table_is_told_of_after_a_while()
    {
        using var ada = await Come();
        using var bo = await Come();
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        await server.Switch($$"""{"switch":"give","userId":{{ada.Player.Id}},"type":"chips","value":7000}""");
        await server.Switch("""{"switch":"clock","forwardSeconds":16}""");
        await bo.WaitForFriend(ada.Player.Id, static friend => friend.chips == 57_000);
    }

    [Fact]
    public async Task Nobody_has_more_than_200_friends()
    {
        using var ada = await Come();
        using var bo = await Come();
        using var cleo = await Come();
        await server.Ask(game =>
        {
            var friends = new FriendStore(game.Database, new ServerClock(server.Clock));
            for (var i = 1; i < 200; i++) friends.Join(ada.Player.Id, -i);
            return true;
        });
        await Request(ada, await CodeOf(bo));
        Assert.True((await Request(bo, await CodeOf(ada))).IsDone);
        Assert.Equal(FriendRefusal.TOO_MANY, (await Request(ada, await CodeOf(cleo))).Message);
        Assert.Equal(FriendRefusal.TOO_MANY, (await Request(cleo, await CodeOf(ada))).Message);
    }

    [Fact]
    public async Task A_player_who_had_no_room_for_a_friend_when_they_said_yes_can_be_asked_again()
    {
        using var ada = await Come();
        using var bo = await Come();
        await Request(ada, await CodeOf(bo));
        await Fill(static (friends, player, friend) => friends.Join(player, friend));
        Assert.False((await Ask(bo, new AcceptRequest { Id = (await Letters(bo)).Single().Id })).IsDone);
        await Fill(static (friends, player, friend) => friends.Part(player, friend));
        Assert.True((await Request(ada, await CodeOf(bo))).IsDone);
        Assert.True((await Ask(bo, new AcceptRequest { Id = (await Letters(bo)).Single().Id })).IsDone);

        Task<bool> Fill(Action<FriendStore, int, int> change) => server.Ask(game =>
        {
            var friends = new FriendStore(game.Database, new ServerClock(server.Clock));
            for (var i = 1; i <= 200; i++) change(friends, bo.Player.Id, -i);
            return true;
        });
    }

    [Fact]
    public async Task Villager_for_whom_the_player_had_no_room_can_be_asked_again()
    {
        using var ada = await Come();
        await Change(static (friends, player) =>
        {
            for (var i = 1; i < 200; i++) friends.Join(player, -i);
        });
        var villagers = Villager.All.Take(2).Select(static villager => villager.Id).ToArray();
        foreach (var villager in villagers) Assert.True((await Ask(ada, new SendFriendRequest { ReceiverId = villager })).IsDone);
        await server.Switch("""{"switch":"clock","forwardSeconds":10}""");
        await ada.Wait(FriendEvents.ON_UPDATED);
        await ada.Ping();
        var refused = Assert.Single(villagers.Except((await FriendsOf(ada)).Select(static friend => friend.UserId)));
        await Change(static (friends, player) => friends.Part(player, -1));
        Assert.True((await Ask(ada, new SendFriendRequest { ReceiverId = refused })).IsDone);

        Task<bool> Change(Action<FriendStore, int> change) => server.Ask(game =>
        {
            change(new FriendStore(game.Database, new ServerClock(server.Clock)), ada.Player.Id);
            return true;
        });
    }

    [Fact]
    public async Task Villagers_say_yes_after_a_while()
    {
        using var ada = await Come();
        var neighbour = (await ada.Player.Ask("config/get-game-data")).Member("neighbour").Text("code");
        Assert.True((await Request(ada, neighbour)).IsDone);
        Assert.Empty(await FriendsOf(ada));
        await server.Switch("""{"switch":"clock","forwardSeconds":10}""");
        await ada.Wait(FriendEvents.ON_UPDATED);
        var friend = (await FriendsOf(ada)).Single();
        Assert.Equal((Villager.All[0].Name, Villager.All[0].Picture), (friend.NickName, friend.Avatar));
    }

    [Fact]
    public async Task Friends_see_each_others_tables_and_one_call_in_ten_seconds_arrives()
    {
        var seats = await server.Seat([0]);
        using var ada = await Connect(seats[0].Player);
        using var bo = await Come();
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        var game = $"{seats[0].GameId}";
        await bo.WaitForFriend(ada.Player.Id, friend => Tables(friend).Contains(game));

        await Call();
        await Call();
        await ada.Ping();
        await bo.Ping();
        foreach (var receiver in (SocialPlayer[])[bo, ada])
        {
            var invite = (await receiver.Wait(FriendEvents.GAME_INVITE)).Payload;
            Assert.Equal((ada.Player.Id, bo.Player.Id, game), (invite.Int("sender"), invite.Int("recipient"), invite.Text("gameId")));
        }
        await server.Switch("""{"switch":"clock","forwardSeconds":11}""");
        await Call();
        await bo.Wait(FriendEvents.GAME_INVITE);
        Assert.Equal(2, bo.Received.Count(message => message.Command == FriendEvents.GAME_INVITE));

        // Invitations from strangers aren't sent on, nor those to a table where the sender doesn't sit.
        using var stranger = await Come();
        await stranger.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = bo.Player.Id, gameId = game });
        await stranger.Ping();
        seats[0].Dispose();
        // The server may notice a moment later that the connection is gone.
        for (var i = 0; i < 100 && await server.Ask(game => game.Floor.Tables.Any(table => table.Seats.Of(ada.Player.Id) is not null)); i++)
            await server.Switch("""{"switch":"clock","forwardSeconds":200}""");
        await bo.WaitForFriend(ada.Player.Id, friend => !Tables(friend).Contains(game));
        Assert.Equal(2, bo.Received.Count(message => message.Command == FriendEvents.GAME_INVITE));

        Task Call() => ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = bo.Player.Id, gameId = game });
    }

    [Fact]
    public async Task A_new_connection_repeats_an_invitation_that_is_still_valid()
    {
        var seats = await server.Seat([0]);
        using var ada = await Connect(seats[0].Player);
        using var bo = await Come();
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = bo.Player.Id, gameId = $"{seats[0].GameId}" });
        var call = await bo.Wait<GameInviteRequest>(FriendEvents.GAME_INVITE);
        using (var next = await Connect(bo.Player)) Assert.Equal(call.calledAt, (await next.Wait<GameInviteRequest>(FriendEvents.GAME_INVITE)).calledAt);
        await server.Switch("""{"switch":"clock","forwardSeconds":31}""");
        using var last = await Connect(bo.Player);
        await last.Ping();
        Assert.DoesNotContain(last.Arrived, static message => message.Command == FriendEvents.GAME_INVITE);
        seats[0].Dispose();
    }

    [Fact]
    public async Task A_new_connection_repeats_no_invitation_of_a_friend_who_has_left_the_table()
    {
        var seats = await server.Seat([0]);
        using var ada = await Connect(seats[0].Player);
        using var bo = await Come();
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{bo.Player.Id}}}""");
        await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = bo.Player.Id, gameId = $"{seats[0].GameId}" });
        await bo.Wait(FriendEvents.GAME_INVITE);
        await seats[0].Ask(TableRequest.LEAVE);
        for (var i = 0; i < 500 && await server.Ask(game => game.Floor.Tables.Any(table => table.Seats.Of(ada.Player.Id) is not null)); i++) await server.Pause(0.01);
        using var next = await Connect(bo.Player);
        await next.Ping();
        Assert.DoesNotContain(next.Arrived, static message => message.Command == FriendEvents.GAME_INVITE);
        seats[0].Dispose();
    }

    [Fact]
    public async Task An_invited_villager_comes_even_if_another_has_to_make_room()
    {
        await server.Switch("""{"switch":"bots","perTable":1,"delay":0,"pauses":false,"break":true}""");
        var seats = await server.Seat([0]);
        using var ada = await Connect(seats[0].Player);
        var friend = Villager.All[^1];
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = friend.Id, gameId = $"{seats[0].GameId}" });
        await ada.Ping();
        await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        await ada.WaitForFriend(friend.Id, status => Tables(status).Contains($"{seats[0].GameId}"));
        await server.Switch("""{"switch":"bots","break":false}""");
        seats[0].Dispose();
    }

    [Fact]
    public async Task A_villager_invited_to_another_table_first_leaves_the_old_one()
    {
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
        using var ada = await Come();
        var friend = Villager.All[^2];
        await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        using var first = await Sit();
        await Call(first);
        await first.Wait(TableCommands.ON_NEWHAND_STARTED);
        using var second = await Sit();
        await Call(second);
        await first.CallToTheEnd();
        await ada.WaitForFriend(friend.Id, status => Tables(status).SequenceEqual([$"{second.GameId}"]));
        Assert.Equal(1, await server.Ask(server => server.Floor.Village.TablesOf(friend).Count()));

        async Task<TablePlayer> Sit()
        {
            var table = new TablePlayer(server.Address, ada.Player);
            await table.Sit((await ada.Player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 })).Int("id"));
            return table;
        }

        async Task Call(TablePlayer table)
        {
            await server.Switch("""{"switch":"clock","forwardSeconds":11}""");
            await ada.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = friend.Id, gameId = $"{table.GameId}" });
            await ada.Ping();
            await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        }
    }

    [Fact]
    public async Task Friends_call_to_their_tables_now_and_then_but_never_away_from_a_hand()
    {
        using var ada = await Come();
        // When the second invitation comes, these friends play poker or nothing, so it leads to a poker table.
        var then = server.Now.ToUnixTimeSeconds() + 310 + 880 + 1000;
        foreach (var friend in Villager.All.Where(villager => VillagerSchedule.GameOf(villager, then) is null or SaloonTypes.CASH_GAME).Take(2))
            await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{friend.Id}}}""");
        await Forward(310);
        var first = (await ada.Wait(FriendEvents.GAME_INVITE)).Payload;
        await Forward(880);
        Assert.Equal(1, Calls());
        await Forward(1000);
        var second = (await ada.Wait(FriendEvents.GAME_INVITE)).Payload;
        Assert.All([first, second], call => Assert.NotNull(Villager.Find(call.Int("sender"))));

        // The villager sits at the table named in the invitation, and both play.
        await ada.Player.Ask("poker/play-game", new() { ["id"] = second.Text("gameId"), ["buyin"] = 5_000 });
        using (var table = new TablePlayer(server.Address, ada.Player))
        {
            var room = await table.Sit(int.Parse(second.Text("gameId")));
            Assert.Contains(room.playerData, seated => seated.UserID == second.Int("sender"));
            await table.Wait(TableCommands.ON_TURN_START, turn => turn.Int("index") == table.Seat);
            await Forward(3_600);
            Assert.Equal(2, Calls());
            await table.Ask(TableRequest.LEAVE);
            await table.Ping();
        }
        await Forward(10);
        await ada.Wait(FriendEvents.GAME_INVITE);

        int Calls() => ada.Arrived.Count(message => message.Command == FriendEvents.GAME_INVITE);

        async Task Forward(int seconds)
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
            await ada.Ping();
            await ada.Ping();
        }
    }

    [Fact]
    public async Task A_villager_who_has_enjoyed_the_evening_asks_for_friendship()
    {
        await server.Switch("""{"switch":"bots","perTable":2,"delay":0,"pauses":false}""");
        using var ada = await Come();
        var game = await ada.Player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 });
        using var table = new TablePlayer(server.Address, ada.Player);
        await table.Sit(game.Int("id"), topsOff: true);
        Notice? letter = null;
        for (var hand = 0; hand < 60 && letter is null; hand++)
        {
            await table.CallToTheEnd();
            letter = (await Letters(ada)).FirstOrDefault();
        }
        Assert.Equal(FriendNotices.REQUEST, letter?.Type);
        Assert.True((await Ask(ada, new AcceptRequest { Id = letter!.Id })).IsDone);
        Assert.Equal([letter.User.ID], (await FriendsOf(ada)).Select(friend => friend.UserId));
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
    }

    [Fact]
    public async Task Villagers_wait_while_a_player_leaves_their_letters_unanswered()
    {
        await server.Switch("""{"switch":"bots","perTable":4,"delay":0,"pauses":false}""");
        using var ada = await Come();
        // Somebody who calls every bet can lose many stacks in 100 hands.
        await server.Switch($$"""{"switch":"account","userId":{{ada.Player.Id}},"chips":1000000}""");
        var game = await ada.Player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 });
        using var table = new TablePlayer(server.Address, ada.Player);
        await table.Sit(game.Int("id"), topsOff: true);
        for (var hand = 0; hand < 100; hand++)
        {
            await table.CallToTheEnd();
            // The next villager may ask after an hour.
            await server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        }
        Assert.Equal(3, (await Letters(ada)).Count(static letter => letter.Type == FriendNotices.REQUEST));
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
    }

    [Fact]
    public async Task A_villager_whose_friendship_was_ended_does_not_ask_for_it_again()
    {
        await server.Switch("""{"switch":"bots","perTable":1,"delay":0,"pauses":false}""");
        using var ada = await Come();
        var game = await ada.Player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 });
        using (var table = new TablePlayer(server.Address, ada.Player))
        {
            await table.Sit(game.Int("id"), topsOff: true);
            await table.CallToTheEnd();
            var villager = await server.Ask(server => server.Floor.Find(game.Int("id"))!.Seats.Taken.Single(seat => seat.Villager is not null).PlayerId);
            await server.Switch($$"""{"switch":"friend","userId":{{ada.Player.Id}},"friendId":{{villager}}}""");
            await Ask(ada, new DeleteFriend { FriendId = villager });
            for (var hand = 0; hand < 24; hand++) await table.CallToTheEnd();
            Assert.DoesNotContain(await Letters(ada), letter => letter.User.ID == villager);
        }
        // A restart accepts the requests that villagers haven't answered.
        await server.Restart();
        Assert.Empty((await ada.Player.Ask(new GetFriendList())).FriendsList);
        await server.Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
    }

    /// <summary>A rescue of the damaged database can lose the account of a player whose request was still waiting.</summary>
    [Fact]
    public async Task A_request_of_a_player_who_is_lost_keeps_no_others_from_their_friends()
    {
        using var ada = await Come();
        var villager = Villager.All[0].Id;
        await server.Ask(running =>
        {
            new FriendStore(running.Database, new ServerClock(server.Clock)).SaveRequest(ada.Player.Id, villager, 0);
            return running.Database.Execute($"INSERT INTO friend_request (sender, receiver, notice) VALUES (900, {villager}, 0)");
        });
        await server.Restart();
        Assert.Equal([villager], (await ada.Player.Ask(new GetFriendList())).FriendsList.Select(static friend => friend.UserId));
    }

    private static IEnumerable<string> Tables(SFSGameServerUser friend) => friend.roomStatusList.Select(static room => room.gameId);

    private async Task<SocialPlayer> Come() => await Connect(await server.NewGuest());

    private async Task<SocialPlayer> Connect(HttpPlayer player)
    {
        var line = new SocialPlayer(server.Address, player);
        await line.Join();
        return line;
    }

    private static async Task<string> CodeOf(SocialPlayer player) => (await player.Player.Ask("config/get-game-data")).Member("user").Text("referrerKey");

    private static Task<FriendRequestSent> Request(SocialPlayer from, string code) => Ask(from, new SendFriendRequest { Code = code });

    private static async Task<IReadOnlyList<PlayerData>> FriendsOf(SocialPlayer player) => (await Ask(player, new GetFriendList())).FriendsList;

    private static async Task<T> Ask<T>(SocialPlayer player, HttpRequest<T> request) where T : HttpResult, new() => await player.Player.Ask(request);

    /// <summary>Returns a player's letters without the gift that every player gets.</summary>
    private static async Task<IEnumerable<Notice>> Letters(SocialPlayer player) =>
        (await Ask(player, new GetNotifications())).Notifications.Where(static letter => letter.Type != Notice.CUSTOM_GIFT);
}
