using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

public sealed class DepartureTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const long DAY = 24 * 60 * 60;

    [Fact]
    public async Task A_player_who_leaves_for_good_can_think_again_for_thirty_days_and_then_nothing_of_them_is_left()
    {
        await UseRareNumbers();
        using var player = await server.NewGuest();
        using var friend = await server.NewGuest();
        using var asked = await server.NewGuest();
        await player.Ask(new ChangeCharacter { Nickname = "Fleeting" });
        await player.Ask(new SendFriendRequest { ReceiverId = asked.Id });
        var letter = Assert.Single((await asked.Ask(new GetNotifications())).Notifications, static letter => letter.Type == FriendNotices.REQUEST);
        await server.Ask(running =>
        {
            new FriendStore(running.Database, new ServerClock(server.Clock)).Join(player.Id, friend.Id);
            return true;
        });
        Assert.True((await player.Ask(new RequestAccountDeletion())).Success);

        Assert.True((await player.LogIn()).Bool("accountDeletionPending"));
        Assert.True((await player.Ask(new CancelAccountDeletion())).Success);
        Assert.False((await player.LogIn()).Bool("accountDeletionPending"));
        await player.Ask(new RequestAccountDeletion());
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{29 * DAY}}}""");
        Assert.Equal(player.Id, (await player.LogIn()).Int("userId"));

        // Files that an earlier rescue has kept contain the player, too.
        foreach (var kept in new[] { "unreadable", "unreadable2.last" })
            await File.WriteAllTextAsync(Path.Combine(server.Folder, $"server.db.{kept}"), "Fleeting");
        using var line = new SocialPlayer(server.Address, friend);
        await line.Join();
        // The answer to this request is stored for the friend.
        var words = new SendPrivateChatMessage { ReceiverUserId = player.Id, Message = new("Where are you, Fleeting?", MessageType.Free) }.ToSocketObject();
        words[NumberedRequest.KEY] = "one";
        await line.Send(new ExtensionMessage(PrivateChatCommands.SEND, words));
        Assert.Equal(1, (await line.Wait<RequestDone>(NumberedRequest.DONE)).Answers);
        var (gone, next) = (player.Id, friend.Id);
        Assert.NotEmpty(await server.Ask(running => RowsNaming(running, gone)));
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * DAY}}}""");
        await server.WaitForLog($"The account of player {gone} has been deleted");
        await line.Wait(FriendEvents.ON_UPDATED);
        Assert.Empty(await server.Ask(running => new FriendStore(running.Database, new ServerClock(server.Clock)).FriendsOf(next)));
        Assert.Empty(await server.Ask(running => RowsNaming(running, gone)));
        foreach (var file in Directory.GetFiles(server.Folder, "server.db*"))
            Assert.False(ServerFixture.Read(file).Contains("Fleeting", StringComparison.Ordinal), $"The name can still be read in {file}.");
        Assert.DoesNotContain((await asked.Ask(new GetNotifications())).Notifications, static letter => letter.Type == FriendNotices.REQUEST);
        Assert.False((await asked.Ask(new AcceptRequest { Id = letter.Id })).IsDone);
        var back = await player.LogIn();
        Assert.True(back.Bool("isUserNew"));
        Assert.True(back.Int("userId") > next);
    }

    [Fact]
    public async Task A_player_who_logs_in_to_an_account_that_is_gone_hears_that_and_can_sign_again()
    {
        const string ADDRESS = "gone@example.org", PASSWORD = "a long farewell";
        using var player = server.NewPlayer();
        await player.Ask(new CreateEmailAccount { Email = ADDRESS, Password = PASSWORD });
        await player.LogIn(EmailCredentials.PROVIDER, $"{ADDRESS}:{PASSWORD}");
        var gone = player.Id;
        await player.Ask(new RequestAccountDeletion());
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * DAY}}}""");
        await server.WaitForLog($"The account of player {gone} has been deleted");
        Assert.Equal(EmailRefusals.DELETED, (await player.LogIn(EmailCredentials.PROVIDER, $"{ADDRESS}:{PASSWORD}")).Text("errorMessage"));
        Assert.Equal(EmailRefusals.INCORRECT, (await player.LogIn(EmailCredentials.PROVIDER, $"{ADDRESS}:a guess")).Text("errorMessage"));
        using var browser = new Browser();
        var page = (await player.Ask("config/get-config")).Member("dataPairList").Text("URL_FORGOT_PASSWORD");
        foreach (var (old, reason) in new[] { (PASSWORD, "This account was deleted on"), ("a guess", "This password doesn't match") })
            Assert.Contains(reason, await browser.Post(
                page, ("email", ADDRESS), ("old", old), ("password", "a new beginning"), ("again", "a new beginning")), StringComparison.Ordinal);
        Assert.True((await player.Ask(new CreateEmailAccount { Email = ADDRESS, Password = PASSWORD })).Success);
        Assert.True((await player.LogIn(EmailCredentials.PROVIDER, $"{ADDRESS}:{PASSWORD}")).Bool("isUserNew"));
    }

    [Fact]
    public async Task A_deletion_that_fails_loses_nothing_and_delays_no_other()
    {
        await UseRareNumbers();
        using var held = await server.NewGuest();
        using var here = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, here);
        await line.Join();
        await server.Ask(running =>
        {
            new FriendStore(running.Database, new ServerClock(server.Clock)).Join(held.Id, here.Id);
            running.Database.Execute($"CREATE TABLE hook (holds INTEGER REFERENCES account (id))");
            return running.Database.Execute($"INSERT INTO hook VALUES ({held.Id})");
        });
        foreach (var player in new[] { held, here }) await player.Ask(new RequestAccountDeletion());
        var gone = here.Id;
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * DAY}}}""");

        await server.WaitForLog($"The account of player {gone} has been deleted");
        await Assert.ThrowsAsync<EndOfStreamException>(() => line.Wait("anything"));
        Assert.Empty(await server.Ask(running => RowsNaming(running, gone)));
        Assert.Equal(50_000, (await server.Ask(running => running.Accounts.Get(held.Id))).Chips);
        Assert.False((await held.LogIn()).Bool("isUserNew"));

        // A try at the start of the server loses nothing either.
        await server.Restart();
        await server.WaitForLog($"Player {held.Id} can't leave", 2);
        await server.Ask(static running => running.Database.Execute($"DROP TABLE hook"));
        await server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        await server.WaitForLog($"The account of player {held.Id} has been deleted");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_player_who_leaves_for_good_during_a_hand_leaves_a_table_that_plays_on(bool hasGotUp)
    {
        var players = await server.Seat([0, 1, 2]);
        using var table = new Duel(players);
        await table.PlayHand();
        await players[0].Wait(TableCommands.ON_TURN_START);
        var gone = players.First(player => player.Seat != players[0].Seat);
        await gone.Player.Ask(new RequestAccountDeletion());
        if (hasGotUp) await gone.Ask(TableRequest.LEAVE);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * DAY}}}""");
        await server.WaitForLog($"The account of player {gone.Player.Id} has been deleted");
        await server.Ask(static running =>
        {
            running.Floor.PlayOut(0);
            return true;
        });
        await server.Switch("""{"switch":"bots","break":false}""");
        Assert.Equal(2, (await players[0].Player.Ask("config/get-game-data")).Member("pokerStats").Int("totalHandsPlayed"));
    }

    /// <summary>Gives the next accounts numbers that no other column contains by chance, so that every row with one can be found.</summary>
    private Task UseRareNumbers() => server.Ask(static running =>
    {
        running.Database.Execute($"DELETE FROM sqlite_sequence WHERE name = 'account'");
        return running.Database.Execute($"INSERT INTO sqlite_sequence (name, seq) VALUES ('account', 1234567890)");
    });

    /// <summary>Returns the columns of the database that contain the player's number. Stored answers aren't searched.</summary>
    private static List<string> RowsNaming(GameServer running, int player)
    {
        var database = running.Database;
        return [.. database.Query($"""
            SELECT entry.name, field.name FROM sqlite_schema entry JOIN pragma_table_info(entry.name) field
            WHERE entry.type = 'table' AND field.type = 'INTEGER' AND entry.name NOT IN ('answer', 'sqlite_sequence')
            """, static row => (Table: row.GetString(0), Column: row.GetString(1)))
            .Where(place => database.Number(System.Runtime.CompilerServices.FormattableStringFactory.Create(
                $"SELECT count(*) FROM \"{place.Table}\" WHERE \"{place.Column}\" = {{0}}", player)) > 0)
            .Select(static place => $"{place.Table}.{place.Column}")];
    }
}
