using System.Text.Json;
using Quillfern.Players;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

public sealed class EmailAccountTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const string PASSWORD = "green lanterns";

    private static string NewAddress() => $"{Guid.NewGuid():n}@example.org";

    private static Task<JsonElement> LogIn(HttpPlayer player, string address, string password) => player.Ask(new LogIn().Path,
        new LogIn { Provider = EmailCredentials.PROVIDER, ProviderToken = new EmailCredentials(address, password).Token }.ToJson());

    private static Task<JsonElement> Connect(HttpPlayer player, string address, string password = PASSWORD) => player.Ask(new ConnectAccount().Path,
        new ConnectAccount { Provider = EmailCredentials.PROVIDER, ProviderToken = new EmailCredentials(address, password).Token }.ToJson());

    private Task<long> ChipsOf(HttpPlayer player) => server.Ask(game => game.Purse.Of(player.Id).Chips);

    private async Task Register(string address, string password = PASSWORD)
    {
        using var anybody = server.NewPlayer();
        Assert.True((await anybody.Ask(new CreateEmailAccount { Email = address, Password = password })).Success);
    }

    [Fact]
    public async Task A_guest_with_an_address_comes_back_from_anywhere_as_the_same_player()
    {
        var address = NewAddress();
        using var guest = await server.NewGuest();
        await Register(address);
        var before = await ChipsOf(guest);
        var connected = await Connect(guest, address);
        Assert.Equal("connected", connected.Text("result"));
        Assert.True(connected.Long("chips") > 0);
        var second = NewAddress();
        await Register(second);
        Assert.Equal(0, (await Connect(guest, second)).Long("chips"));
        Assert.Equal(before + connected.Long("chips"), await ChipsOf(guest));

        using var elsewhere = server.NewPlayer();
        var entered = await LogIn(elsewhere, address.ToUpperInvariant(), PASSWORD);
        Assert.Equal((guest.Id, false), (entered.Int("userId"), entered.Bool("isUserNew")));
        Assert.Equal("lumbra", entered.Objects("connectProviders").Single().Text("providerName"));
    }

    [Theory]
    [InlineData("somebody", "long enough", EmailRefusals.NOT_VALID)]
    [InlineData("Some Body <some@example.org>", "long enough", EmailRefusals.NOT_VALID)]
    [InlineData(" some@example.org", "long enough", EmailRefusals.NOT_VALID)]
    [InlineData("short@example.org", "seven77", EmailRefusals.PASSWORD_TOO_SHORT)]
    public async Task What_can_be_no_account_is_refused_in_words_that_the_client_knows(string address, string password, string why)
    {
        using var anybody = server.NewPlayer();
        var answer = await anybody.Ask(new CreateEmailAccount { Email = address, Password = password });
        Assert.Equal((false, why), (answer.Success, answer.ErrorMessage));
    }

    [Fact]
    public async Task An_address_is_given_once_and_a_lost_answer_can_be_asked_for_again()
    {
        var address = NewAddress();
        using var owner = server.NewPlayer();
        var request = owner.Write(new CreateEmailAccount { Email = address, Password = PASSWORD }.ToJson());
        Assert.True((await owner.Post("user/create-lb-account", request)).Bool("success"));
        Assert.True((await owner.Post("user/create-lb-account", request)).Bool("success"));
        using var other = server.NewPlayer();
        Assert.Equal(EmailRefusals.ALREADY_USED, (await other.Ask(new CreateEmailAccount { Email = address, Password = "another one" })).ErrorMessage);
    }

    [Fact]
    public async Task Who_tries_passwords_is_slowed_down_and_the_owner_elsewhere_is_not()
    {
        var address = NewAddress();
        await Register(address);
        using var stranger = server.NewPlayer();
        for (var i = 0; i < 5; i++) Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(stranger, address, $"guess {i}")).Text("errorMessage"));
        // Even the right one, or he would learn it.
        Assert.Equal(EmailRefusals.TOO_MANY_TRIES, (await LogIn(stranger, address, PASSWORD)).Text("errorMessage"));
        using var owner = server.NewPlayer(from: "127.77.1.1");
        Assert.True((await LogIn(owner, address, PASSWORD)).Int("userId") > 0);
        await server.Switch("""{"switch":"clock","forwardSeconds":6}""");
        Assert.True((await LogIn(stranger, address, PASSWORD)).Int("userId") > 0);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Who_has_two_accounts_says_which_he_is_and_the_address_opens_that_one(bool staysGuest)
    {
        var address = NewAddress();
        await Register(address);
        using var first = server.NewPlayer();
        var old = (await LogIn(first, address, PASSWORD)).Int("userId");
        using var guest = await server.NewGuest();
        var offer = await Connect(guest, address);
        Assert.Equal("chooseProfile", offer.Text("result"));
        Assert.Equal([guest.Id, old], offer.Objects("userObjects").Select(static profile => profile.Int("userId")));

        using var thief = await server.NewGuest();
        var chosen = staysGuest ? guest.Id : old;
        var choice = new ChooseProfile { UserId = chosen, VerificationToken = offer.Text("verificationToken") };
        Assert.False((await thief.Ask(choice)).Result);
        Assert.True((await guest.Ask(choice)).Result);
        Assert.False((await guest.Ask(choice)).Result);
        Assert.Equal(chosen, (await LogIn(first, address, PASSWORD)).Int("userId"));
    }

    [Fact]
    public async Task A_password_is_nowhere_in_what_the_server_keeps()
    {
        var (address, password) = (NewAddress(), $"secret{Guid.NewGuid():n}");
        using var guest = await server.NewGuest();
        await Register(address, password);
        await Connect(guest, address, password);
        await LogIn(guest, address, password);
        await LogIn(guest, address, password + "x");
        foreach (var file in Directory.GetFiles(server.Folder))
        {
            using var stored = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            using var text = new StreamReader(stored, System.Text.Encoding.Latin1);
            Assert.DoesNotContain(password, await text.ReadToEndAsync(), StringComparison.Ordinal);
        }
    }
}
