using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;
using Quillfern.Server.Tests.Cups;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Villagers;

public class VillageTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public void Villagers_differ_in_name_and_portrait()
    {
        Assert.Distinct(Villager.All.Select(villager => villager.Name));
        Assert.All(Villager.All.GroupBy(villager => villager.SaloonId), home => Assert.Distinct(home.Select(villager => villager.Avatar)));
        Assert.All(Villager.All, villager => Assert.Same(villager, Villager.Find(villager.Id)));
        Assert.Null(Villager.Find(1001));
    }

    [Fact]
    public async Task A_player_at_several_tables_meets_nobody_twice()
    {
        await server.Switch("""{"switch":"table","saloonId":1001,"seatCount":6}""");
        await server.Switch("""{"switch":"bots","perTable":4}""");
        using var player = await server.NewGuest();
        var met = new List<Villager>();
        for (var i = 0; i < 4; i++)
        {
            using var table = new TablePlayer(server.Address, player);
            var game = await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5000, ["privacyLevel"] = 0 });
            var room = await table.Sit(game.GetProperty("id").GetInt32());
            Assert.Distinct(room.playerData.Select(data => data.UserAvatarURL));
            met.AddRange(room.playerData.Select(data => Villager.Find(data.UserID)).OfType<Villager>());
        }
        Assert.Equal(16, met.Distinct().Count());
        Assert.Distinct(met.Select(villager => villager.Picture));
    }

    [Fact]
    public async Task Invited_villagers_at_a_table_have_different_portraits_too()
    {
        await server.Switch("""{"switch":"table","saloonId":1001,"seatCount":6}""");
        await server.Switch("""{"switch":"bots","perTable":3}""");
        using var table = (await server.Seat([0]))[0];
        await server.UntilPlaying(table.GameId);
        // The test invites two villagers. Both have the same portrait as a villager who is already at the table.
        await server.Ask(game =>
        {
            var known = game.Floor.Find(table.GameId)!.Seats.Taken.Select(static seat => seat.Villager).OfType<Villager>().First();
            var alike = Villager.All.Where(villager => villager.Picture == known.Picture && !game.Floor.Village.IsSeated(villager.Id));
            foreach (var guest in alike.Take(2)) game.Floor.Village.Call(guest, game.Floor.Find(table.GameId)!);
            return true;
        });
        await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        var hasCome = false;
        for (var hand = 0; hand < 6 || !hasCome; hand++)
        {
            Assert.True(hand < 200);
            await table.CallToTheEnd();
            var (faces, called) = await server.Ask(game => (
                game.Floor.Find(table.GameId)!.Seats.Taken.Select(static seat => seat.Picture).ToArray(),
                game.Floor.Village.CalledTo(game.Floor.Find(table.GameId)!).Select(game.Floor.Find(table.GameId)!.Seats.Of).ToArray()));
            Assert.Distinct(faces);
            Assert.InRange(called.Length, 0, 1);
            hasCome |= called is [not null];
        }
    }

    [Fact]
    public async Task An_invited_villager_takes_the_place_of_their_double_in_a_cup()
    {
        await server.Switch("""{"switch":"bots","perTable":1,"break":true}""");
        using var player = await server.NewGuest();
        using var cup = new TablePlayer(server.Address, player);
        await cup.Sit((await player.Ask("poker/play-game", new() { ["locationId"] = 2001, ["buyin"] = 10_000, ["privacyLevel"] = 1 })).Int("id"));
        while (await Villagers() is []) await server.Pause(0.01);
        var guest = await server.Ask(game =>
        {
            var table = game.Floor.Find(cup.GameId)!;
            var seated = table.Seats.Taken.Select(static seat => seat.Villager).OfType<Villager>().Single();
            var alike = Villager.All.First(villager => villager.Picture == seated.Picture && !game.Floor.Village.IsSeated(villager.Id));
            game.Floor.Village.Call(alike, table);
            return alike;
        });
        await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        while (!await server.Ask(game => game.Floor.Village.IsCalled(guest.Id, game.Floor.Find(cup.GameId)!))) await server.Pause(0.01);
        await server.Switch("""{"switch":"bots","perTable":2}""");
        while (await Villagers() is not [_, _]) await server.Pause(0.01);
        var faces = await Villagers();
        Assert.Contains(guest, faces);
        Assert.Distinct(faces.Select(static villager => villager.Picture));
        await server.Switch("""{"switch":"bots","perTable":0,"break":false}""");

        Task<Villager[]> Villagers() => server.Ask(game =>
            game.Floor.Find(cup.GameId)!.Seats.Taken.Select(static seat => seat.Villager).OfType<Villager>().ToArray());
    }

    /// <summary>The same happens in an ordinary cup if its player already sees all portraits at other tables.</summary>
    [Fact]
    public async Task Villagers_take_all_seats_of_a_cup_even_if_there_are_more_seats_than_portraits()
    {
        await server.Switch("""{"switch":"table","saloonId":2001,"seatCount":22}""");
        await server.Switch("""{"switch":"bots","perTable":21,"break":true,"pauses":true}""");
        using var player = await server.NewGuest();
        using var cup = new TablePlayer(server.Address, player);
        await cup.Sit((await player.Ask("poker/play-game", new() { ["locationId"] = 2001, ["buyin"] = 10_000 })).Int("id"));
        var villagers = 0;
        for (var tries = 0; tries < 500 && villagers < 21; tries++)
        {
            await server.Pause(0.1);
            villagers = await server.Ask(game => game.Floor.Find(cup.GameId)!.Seats.Taken.Count(static seat => seat.IsBot));
        }
        Assert.Equal(21, villagers);
        await server.Switch("""{"switch":"table","saloonId":2001,"seatCount":5}""");
        await server.Switch("""{"switch":"bots","perTable":0,"break":false,"pauses":false}""");
    }

    [Fact]
    public async Task Villagers_at_a_special_table_have_reached_its_level()
    {
        await server.Switch("""{"switch":"event","kind":"royalPoker","startsIn":0,"seconds":600}""");
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":4}""");
        using var table = new TablePlayer(server.Address, player);
        await table.Sit((await player.Ask("poker/play-game", new() { ["locationId"] = 1103, ["buyin"] = 40_000 })).Int("id"));
        // Nobody sits down, so each villager is chosen from all again.
        var levels = await server.Ask(game =>
            Enumerable.Range(0, 100).Select(_ => game.Floor.Village.Invite(game.Floor.Find(table.GameId)!).Level).ToArray());
        Assert.All(levels, static level => Assert.InRange(level, 4, int.MaxValue));
    }

    [Fact]
    public async Task A_villager_who_is_expected_at_a_players_table_invites_nobody_to_their_own()
    {
        await server.Switch("""{"switch":"bots","perTable":0}""");
        using var table = (await server.Seat([0]))[0];
        using var player = await server.NewGuest();
        var friends = await server.Ask(static game => Villager.All.Where(villager => !game.Floor.Village.TablesOf(villager).Any()).Take(2).ToArray());
        foreach (var friend in friends) await server.Switch($$"""{"switch":"friend","userId":{{player.Id}},"friendId":{{friend.Id}}}""");
        await server.Ask(game =>
        {
            game.Floor.Village.Call(friends[0], game.Floor.Find(table.GameId)!);
            return true;
        });
        // Until the clock moves, the villager hasn't answered. After that, they wait for the end of the hand.
        Assert.Equal((false, true), (await Invites(friends[0]), await Invites(friends[1])));
        await server.Switch("""{"switch":"clock","forwardSeconds":7}""");
        Assert.False(await Invites(friends[0]));

        Task<bool> Invites(Villager friend) => server.Ask(game => game.Features.Get<SocialFeature>()!.Calls.TryCall(player.Id, friend));
    }

    [Fact]
    public async Task Villager_who_waits_for_a_player_invites_nobody_to_other_stakes()
    {
        using var rich = await server.NewGuest();
        using var poor = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{rich.Id}},"chips":100000000,"level":12}""");
        var friend = await server.Ask(static game => Villager.All.Last(villager =>
            game.Floor.Village.VillagerTableOf(villager) is null && !game.Floor.Village.IsSeated(villager.Id)));
        foreach (var player in (int[])[rich.Id, poor.Id]) await server.Switch($$"""{"switch":"friend","userId":{{player}},"friendId":{{friend.Id}}}""");
        var (isInvited, table) = await Invite(rich.Id);
        Assert.True(isInvited);
        Assert.Equal((false, table), await Invite(poor.Id));

        Task<(bool, VillagerTable?)> Invite(int player) => server.Ask(game =>
            (game.Features.Get<SocialFeature>()!.Calls.TryCall(player, friend), game.Floor.Village.VillagerTableOf(friend)));
    }

    [Theory]
    [InlineData(1_200, false)]
    [InlineData(50_000, true)]
    public async Task Villagers_invite_nobody_who_can_pay_only_for_the_small_table(long chips, bool isInvited)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":{{chips}}}""");
        var friends = await server.Ask(static game => Villager.All.Where(villager =>
            game.Floor.Village.VillagerTableOf(villager) is null && !game.Floor.Village.IsSeated(villager.Id)).Take(5).ToArray());
        foreach (var friend in friends) await server.Switch($$"""{"switch":"friend","userId":{{player.Id}},"friendId":{{friend.Id}}}""");
        Assert.Equal(isInvited, await server.Ask(game =>
            Array.Exists(friends, friend => game.Features.Get<SocialFeature>()!.Calls.TryCall(player.Id, friend))));
    }

    [Fact]
    public async Task A_villager_who_is_out_of_a_cup_is_not_expected_there_again()
    {
        using var cup = await CupTable.Begin(server);
        var guest = await server.Ask(game =>
        {
            var table = game.Floor.Find(cup.Line.GameId)!;
            var seat = table.Seats.Taken.Last();
            game.Floor.Village.Settle(seat.Villager!, table);
            return seat;
        });
        await server.Switch($$"""{"switch":"leave","gameId":{{cup.Line.GameId}},"seatIndex":{{guest.Number}}}""");
        Assert.Equal((true, false), await server.Ask(game =>
            (game.Floor.Find(cup.Line.GameId)!.Seats.HasRoom, game.Floor.Village.IsExpected(guest.Villager!))));
    }

    [Fact]
    public void Villagers_are_online_at_different_hours()
    {
        int[][] hours =
        [
            .. Enumerable.Range(0, 48).Select(static hour => Villager.All
                .Where(villager => VillagerSchedule.IsHere(villager, VillagerLife.BEGINNING + hour * 3_600))
                .Select(static villager => villager.Id).ToArray()),
        ];
        Assert.All(hours, here => Assert.InRange(here.Length, 12, 45));
        Assert.All(hours.Zip(hours.Skip(6)), pair => Assert.InRange(pair.First.Intersect(pair.Second).Count(), 0, 9));
        Assert.Equal(Villager.All.Count, hours.SelectMany(here => here).Distinct().Count());
    }

    [Theory]
    [InlineData(SaloonTypes.CASH_GAME)]
    [InlineData(SaloonTypes.SIT_N_GO)]
    [InlineData(SaloonTypes.BLACKJACK)]
    public async Task A_villager_sits_at_the_table_that_their_friends_are_told(string game)
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        Villager? friend;
        // Villagers who wait for a player whom they have invited no longer do so after a restart.
        while ((friend = await server.Ask(server => Villager.All.FirstOrDefault(villager =>
            !server.Floor.Village.IsHost(villager) && IsAtTable(server.Floor.Village.VillagerTableOf(villager))))) is null)
            await server.Switch("""{"switch":"clock","forwardSeconds":240}""");
        await server.Switch($$"""{"switch":"friend","userId":{{player.Id}},"friendId":{{friend.Id}}}""");
        var room = (await line.WaitForFriend(friend.Id, static status => status.InGame)).roomStatusList[0];
        Assert.Equal((game, true), (room.gameType, room.seatAvailable));

        var join = new JsonObject { ["id"] = room.gameId, ["buyin"] = game == SaloonTypes.SIT_N_GO ? 10_000 : 5_000 };
        var command = game == SaloonTypes.BLACKJACK ? "blackjack/play-game-qf" : "poker/play-game";
        var joined = await player.Ask(command, join);
        Assert.Equal(room.gameId, $"{joined.Member("id")}");
        var seated = await server.Ask(server => server.Floor.Find(int.Parse(room.gameId))!.Seats.Taken.Select(seat => seat.PlayerId).ToArray());
        Assert.Contains(friend.Id, seated);
        Assert.Equal([int.Parse(room.gameId)], await server.Ask(server => server.Floor.Village.TablesOf(friend).Select(table => table.Id).ToArray()));
        Assert.Null(await server.Ask(server => server.Floor.Village.VillagerTableOf(friend)));
        // After a restart, the villager plays at the same table again. The clock of the new server isn't ahead any more.
        var now = server.Now;
        await server.Restart();
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(int)Math.Ceiling((now - server.Now).TotalSeconds)}}}""");
        Assert.Equal(room.gameId, $"{(await player.Ask(command, join)).Member("id")}");

        // A cup can be joined for five minutes. One that began a while ago might be closed before the end of the test.
        bool IsAtTable(VillagerTable? table) => table is { HasRoom: true, Kind.Level: 1 } && table.Kind.Saloon == game
            && VillagerSchedule.At(table.Host, server.Now.ToUnixTimeSeconds()).Since < 200;
    }

    [Fact]
    public async Task Friends_of_a_villager_are_told_when_they_come_and_go()
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        var friend = Villager.All[^1];
        // The villager would invite the player again and again, and stay to wait for them. Nobody invites players without chips.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        await server.Switch($$"""{"switch":"friend","userId":{{player.Id}},"friendId":{{friend.Id}}}""");
        foreach (var isHere in (bool[])[true, false])
        {
            for (var halfHours = 0; line.Friend(friend.Id) is not null != isHere; halfHours++)
            {
                Assert.True(halfHours < 7 * 48);
                await PassTime(line, 1800);
            }
        }
    }

    [Fact]
    public async Task Villagers_among_the_players_friends_reach_higher_league_ranks()
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        int[] friends = [.. Villager.All.Take(8).Select(static friend => friend.Id)];
        foreach (var friend in friends) await server.Switch($$"""{"switch":"friend","userId":{{player.Id}},"friendId":{{friend}}}""");
        var (known, climbs) = (new Dictionary<int, LeaguePlace>(), 0);
        for (var hours = 0; climbs == 0; hours += 2)
        {
            Assert.True(hours < 7 * 24);
            await PassTime(line, 7200);
            foreach (var friend in friends)
            {
                if (line.Friend(friend)?.league is not { } place) continue;
                if (known.TryGetValue(friend, out var before) && place.CompareTo(before) > 0) climbs++;
                known[friend] = place;
            }
        }
    }

    /// <summary>Moves the clock, and waits until the player has received everything that was sent by then.</summary>
    private async Task PassTime(SocialPlayer line, int seconds)
    {
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
        await line.Ping();
        await line.Ask(TableRequest.PING_PONG, new PingRequest());
        await line.Wait(TableCommands.ON_PING_PONG);
    }
}
