using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Lessons;

public class WelcomeTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Players_are_welcomed_until_they_have_played_even_if_their_client_never_reports_the_end()
    {
        await server.Switch("""{"switch":"welcome","on":true}""");
        using var table = new Duel(await server.Seat([0, 1]));
        await table.PlayHand();
        Assert.False((await table.Players[0].Player.LogIn()).Bool("needsTutorial"));

        using var idle = await server.NewGuest();
        Assert.True((await idle.LogIn()).Bool("needsTutorial"));
    }
}
