/*
 * Checks which gift letter a player without a recorded visit gets when they load the game: a
 * welcome on the first day, none after one day and one for coming back after 40.
 */
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Notices;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Social;

public sealed class WelcomeGiftTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(0, "GIFT_WELCOME")]
    [InlineData(1, null)]
    [InlineData(40, "GIFT_FOR_COMING_BACK")]
    public async Task A_player_without_a_recorded_visit_is_new_only_on_their_first_day(int days, string? gift)
    {
        using var player = await server.NewGuest();
        // Without the recorded visit only the account itself can tell how long the player has been
        // around.
        await server.Ask(game => game.Database.Execute($"DELETE FROM ration WHERE account = {player.Id} AND what = 'last_visit'"));
        // Removes earlier letters, so that SingleOrDefault sees only what the next visit brings.
        await server.Ask(game => game.Database.Execute($"DELETE FROM notice WHERE account = {player.Id}"));
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 86400}}}""");
        await player.Ask(new GetGameData().Path);
        Assert.Equal(gift, (await player.Ask(new GetNotifications())).Notifications.SingleOrDefault()?.Message);
    }
}
