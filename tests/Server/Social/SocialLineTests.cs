/*
 * Checks the line between a game and the social server: who counts as online, what a failed
 * command leaves behind and which reports are passed on. Connect opens a line for a logged-in
 * guest, SocialOf reaches the server's side of it inside the game, and Until waits for changes
 * that follow a closed connection with some delay. Absence is tested by moving the server's clock,
 * not by waiting.
 */
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Social;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Social;

public sealed class SocialLineTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_player_is_online_until_they_have_been_gone_for_a_while_and_has_one_line()
    {
        using var player = await server.NewGuest();
        using var other = await server.NewGuest();
        using var first = await Connect(player);
        Assert.True(await IsOnline(player));
        var name = await server.Ask(game => game.Accounts.Get(player.Id).Nickname);
        Assert.Contains(name, (await other.Ask(new GetOthersHere())).Names);

        // A new connection replaces the old one. The player stays online when the old one ends.
        using var second = await Connect(player);
        // The server closes the old line itself, so waiting on it ends with the end of the stream.
        await Assert.ThrowsAsync<EndOfStreamException>(() => first.Wait("anything"));
        // These 20 seconds would be enough to make a player without a line go offline, as the end
        // of the test shows. The second line has to prevent it.
        await server.Switch("""{"switch":"clock","forwardSeconds":20}""");
        await second.Ping();
        Assert.True(await IsOnline(player));

        second.Dispose();
        // The server learns of the closed line some time after Dispose. Moving the clock before
        // that would not count as absence.
        await Until(async () => await server.Ask(game => game.Entrance.Lines.All(line => line.PlayerId != player.Id)));
        Assert.True(await IsOnline(player));
        // Anybody who closes the game now interrupts nobody.
        Assert.DoesNotContain(name, (await other.Ask(new GetOthersHere())).Names);
        await server.Switch("""{"switch":"clock","forwardSeconds":20}""");
        await Until(async () => !await IsOnline(player));
    }

    [Fact]
    public async Task Absence_is_counted_from_the_latest_loss_of_the_connection()
    {
        using var player = await server.NewGuest();
        for (var i = 0; i < 2; i++)
        {
            using (await Connect(player)) Assert.True(await IsOnline(player));
            // The loss has to be noticed before the clock moves, or the 10 seconds would pass
            // while the player still counts as connected.
            await Until(async () => await server.Ask(game => !SocialOf(game).Connected.Contains(player.Id)));
            await server.Switch("""{"switch":"clock","forwardSeconds":10}""");
        }
        // The first loss was 20 seconds ago, the second one 10.
        await server.Pause(0.1);
        Assert.True(await IsOnline(player));
    }

    [Fact]
    public async Task A_failed_command_sends_no_messages_and_leaves_later_commands_alone()
    {
        using var player = await server.NewGuest();
        using var line = await Connect(player);
        await server.Ask(game =>
        {
            var social = SocialOf(game);
            // Sends a message and gives a chip before it throws, so that the test can see whether
            // both are taken back.
            social.On<PingRequest>("fail", (id, _) =>
            {
                social.Send(id, "told", new PingRequest { ClientTime = 1 });
                game.Purse.Give(id, Prize.Chips(1));
                throw new InvalidOperationException("on purpose");
            });
            social.On<PingRequest>("echo", (id, ping) => social.Send(id, "told", ping));
            return true;
        });
        await line.Ask("fail", new PingRequest());
        await line.Ask("unknown");
        await line.Ask("echo", new PingRequest { ClientTime = 2 });
        // The first message to arrive under this name must be the echo with 2. A 1 would come from
        // the failed command.
        Assert.Equal(2, (await line.Wait<PingRequest>("told")).ClientTime);
        // A new guest has 50,000 chips; 50,001 would mean that the gift outlived the failure.
        Assert.Equal(50_000, await server.Ask(game => game.Accounts.Get(player.Id).Chips));
    }

    [Fact]
    public async Task What_a_game_reports_about_its_player_is_passed_on()
    {
        using var player = await server.NewGuest();
        using var line = await Connect(player);
        // The first status comes with the connection, and once more as a change.
        for (var i = 0; i < 2; i++) await line.Wait<PlayerStatusUpdate>(PlayerStatusUpdate.NAME);
        // Both earlier statuses have been taken by now, so the next one has to come from this
        // command.
        await line.Ask(SocialCommands.UPDATE_MEMBER, new UpdateMemberData());
        Assert.Equal(player.Id, (await line.Wait<PlayerStatusUpdate>(PlayerStatusUpdate.NAME)).userUpdateList.Single().userId);
        await line.Ask(SocialCommands.UPDATE_ROOM, new UpdateRoomStatus { gameId = "501", action = UpdateRoomStatus.HAS_LEFT });
        Assert.Equal(player.Id, (await line.Wait<PlayerStatusUpdate>(PlayerStatusUpdate.NAME)).userUpdateList.Single().userId);
    }

    private static SocialLine SocialOf(GameServer game) => game.Features.Get<SocialFeature>()!.Line;

    private Task<bool> IsOnline(HttpPlayer player) => server.Ask(game => SocialOf(game).IsOnline(player.Id));

    /// <summary>
    /// The caller owns the line and closes it by disposing it, which several tests use to end a
    /// connection.
    /// </summary>
    private async Task<SocialPlayer> Connect(HttpPlayer player)
    {
        var line = new SocialPlayer(server.Address, player);
        await line.Join();
        return line;
    }

    private async Task Until(Func<Task<bool>> condition)
    {
        // Looks before it pauses, so a condition that already holds costs no time. After 6,000
        // pauses of 0.01 seconds, about a minute, the test fails.
        for (var i = 0; !await condition(); i++)
        {
            Assert.True(i < 6000, "It doesn't happen.");
            await server.Pause(0.01);
        }
    }
}
