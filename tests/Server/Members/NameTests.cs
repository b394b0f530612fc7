using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

public sealed class NameTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData("Lady Thistle", true)]
    [InlineData("Ö2", true)]
    [InlineData("A", false)]
    [InlineData("<size=90>Big", false)]
    [InlineData(" Blank before", false)]
    [InlineData("··", false)]
    [InlineData("Twenty-one letters ok", false)]
    [InlineData("marigold", false)]
    [InlineData("Mаrigοld", false)]
    [InlineData("Тhijs", false)]
    [InlineData("Том Сойер", true)]
    [InlineData("guest 17", false)]
    [InlineData("Guеst4711", false)]
    [InlineData("invité 17", false)]
    [InlineData("Гость1001", false)]
    [InlineData("Guest of honour", true)]
    [InlineData("李小龙", false)]
    public async Task A_name_is_two_to_twenty_letters_and_no_villagers(string name, bool isAllowed)
    {
        using var player = await server.NewGuest();
        Assert.Equal(isAllowed, (await player.Ask(new ChangeCharacter { Nickname = name })).NameAllowed);
        var told = await player.Ask("config/get-game-data");
        Assert.Equal(isAllowed ? name : $"Guest{player.Id}", told.Member("user").Text("nickname"));
    }

    [Theory]
    [InlineData("de", "Gast")]
    [InlineData("ru", "Гость")]
    [InlineData("tlh", "Guest")]
    public async Task A_newcomer_is_named_in_their_language_and_keeps_that_name_in_another(string language, string name)
    {
        using var player = server.NewPlayer();
        foreach (var spoken in new[] { language, "fr" })
        {
            await player.Ask(new LogIn { ProviderToken = player.Secret, Provider = "microsoft_store", Language = spoken });
            await player.LogIn();
            Assert.Equal($"{name}{player.Id}", (await player.Ask("config/get-game-data")).Member("user").Text("nickname"));
        }
    }

    [Fact]
    public async Task A_player_who_sits_down_beside_a_player_knows_them_by_their_new_name()
    {
        using var table = (await server.Seat([0])).Single();
        await table.Player.Ask(new ChangeCharacter { Nickname = "Rowan" });
        using var late = new TablePlayer(server.Address, await server.NewGuest());
        var join = await late.Player.Ask("poker/play-game", new() { ["id"] = $"{table.GameId}", ["buyin"] = 10_000 });
        Assert.Equal("Rowan", (await late.Sit(join.Int("id"))).playerData.Single(player => player.UserID == table.Player.Id).UserName);
    }

    [Fact]
    public async Task A_new_name_has_to_last_for_two_weeks()
    {
        using var player = await server.NewGuest();
        var next = (await player.Ask(new ChangeCharacter { Nickname = "First" })).NextNameChangeAllowed;
        Assert.Equal(910, (await player.Ask("user/change-character", new ChangeCharacter { Nickname = "Second" }.ToJson())).Int("messageCode"));
        Assert.Equal(next, (await player.Ask("config/get-game-data")).Member("user").Long("nextNameChangeAllowed"));
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{14 * 24 * 60 * 60}}}""");
        Assert.True((await player.Ask(new ChangeCharacter { Nickname = "Second" })).NameAllowed);
    }
}
