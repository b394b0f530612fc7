using System.Text.Json;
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

    /// <summary>Logs in with the device's secret: by itself, as at a start, or because somebody has pressed "Play as guest".</summary>
    private static Task<JsonElement> LogInAsGuest(HttpPlayer device, bool isPressed) => device.Ask(
        new LogIn().Path, new LogIn { Provider = "microsoft_store", ProviderToken = device.Secret, StartsOver = isPressed }.ToJson());

    private Task<long> ChipsOf(HttpPlayer player) => server.Ask(game => game.Purse.Of(player.Id).Chips);

    /// <summary>Returns the chips that the server promises the player for their first address.</summary>
    private static async Task<long> GiftFor(HttpPlayer player) => (await player.Ask("config/get-game-data")).Member("user").Long("signingGift");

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
        var (before, promised) = (await ChipsOf(guest), await GiftFor(guest));
        var connected = await Connect(guest, address);
        Assert.Equal("connected", connected.Text("result"));
        Assert.True(promised > 0);
        Assert.Equal((promised, 0), (connected.Long("chips"), await GiftFor(guest)));
        var second = NewAddress();
        await Register(second);
        Assert.Equal(0, (await Connect(guest, second)).Long("chips"));
        Assert.Equal(before + connected.Long("chips"), await ChipsOf(guest));

        using var elsewhere = server.NewPlayer();
        var entered = await LogIn(elsewhere, address.ToUpperInvariant(), PASSWORD);
        Assert.Equal((guest.Id, false), (entered.Int("userId"), entered.Bool("isUserNew")));
        Assert.Equal("lumbra", entered.Objects("connectProviders").Single().Text("providerName"));
    }

    [Fact]
    public async Task A_new_player_who_comes_with_an_address_gets_the_gift_at_their_first_log_in_only()
    {
        var address = NewAddress();
        await Register(address);
        using var player = server.NewPlayer();
        foreach (var gift in (int[])[10_000, 0])
        {
            var entered = await LogIn(player, address, PASSWORD);
            Assert.Equal((gift, 60_000), (entered.Long("signingGift"), await server.Ask(game => game.Purse.Of(entered.Int("userId")).Chips)));
        }
    }

    [Fact]
    public async Task A_device_logs_in_its_guest_until_the_guest_has_an_address_and_then_a_new_one_on_request()
    {
        var address = NewAddress();
        using var device = await server.NewGuest();
        Assert.Equal(device.Id, (await LogInAsGuest(device, isPressed: true)).Int("userId"));
        await device.LogIn();
        await Register(address);
        await Connect(device, address);

        Assert.Equal(EmailRefusals.SIGNED, (await LogInAsGuest(device, isPressed: false)).Text("errorMessage"));
        var next = await LogInAsGuest(device, isPressed: true);
        Assert.True(next.Bool("isUserNew"));
        Assert.NotEqual(device.Id, next.Int("userId"));
        foreach (var isPressed in new[] { false, true }) Assert.Equal(next.Int("userId"), (await LogInAsGuest(device, isPressed)).Int("userId"));
        Assert.Equal(device.Id, (await LogIn(device, address, PASSWORD)).Int("userId"));
    }

    [Fact]
    public async Task A_client_with_several_ids_learns_before_the_log_in_which_players_they_open()
    {
        using var device = await server.NewGuest();
        using var stranger = server.NewPlayer();
        var answer = await stranger.Ask(new GetProfiles { Devices = [new() { DeviceId = "unknown" }, new() { DeviceId = device.Secret }] });
        var profile = Assert.Single(answer.Profiles);
        Assert.Equal((device.Secret, device.Id), (profile.DeviceId, profile.User!.UserID));
        Assert.InRange(profile.User.LastTimePlayed, server.Now.ToUnixTimeSeconds() - 60, server.Now.ToUnixTimeSeconds());
    }

    [Theory]
    [InlineData("somebody", "long enough", EmailRefusals.NOT_VALID)]
    [InlineData("Some Body <some@example.org>", "long enough", EmailRefusals.NOT_VALID)]
    [InlineData(" some@example.org", "long enough", EmailRefusals.NOT_VALID)]
    [InlineData("short@example.org", "seven77", EmailRefusals.PASSWORD_TOO_SHORT)]
    public async Task Invalid_addresses_and_passwords_are_refused_with_reasons_that_the_client_knows(string address, string password, string why)
    {
        using var anybody = server.NewPlayer();
        var answer = await anybody.Ask(new CreateEmailAccount { Email = address, Password = password });
        Assert.Equal((false, why), (answer.Success, answer.ErrorMessage));
    }

    [Fact]
    public async Task An_address_can_be_registered_once_and_a_repeated_request_gets_the_same_answer()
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
    public async Task An_address_can_be_connected_even_if_the_server_is_killed_before_the_answer_arrives()
    {
        var address = NewAddress();
        using var guest = await server.NewGuest();
        await Register(address);
        var request = guest.Write(new ConnectAccount { Provider = EmailCredentials.PROVIDER, ProviderToken = $"{address}:{PASSWORD}" }.ToJson());
        var first = await guest.Post(new ConnectAccount().Path, request);
        await server.Restart();
        var again = await guest.Post(new ConnectAccount().Path, request);
        Assert.Equal(("connected", "connected"), (first.Text("result"), again.Text("result")));
    }

    [Fact]
    public async Task A_player_who_tries_passwords_is_slowed_down_and_the_owner_elsewhere_is_not()
    {
        var address = NewAddress();
        await Register(address);
        using var stranger = server.NewPlayer();
        for (var i = 0; i < 12; i++)
        {
            // After five tries, each pause is twice as long as the one before it. The last one is longer than a slow machine needs for this
            // test.
            if (i >= 5) await server.Switch("""{"switch":"clock","forwardSeconds":320}""");
            Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(stranger, address, $"guess {i}")).Text("errorMessage"));
        }
        // Even the right password is refused, or the stranger would learn that it is right.
        var refused = await LogIn(stranger, address, PASSWORD);
        Assert.Equal(EmailRefusals.TOO_MANY_TRIES, refused.Text("errorMessage"));
        Assert.InRange(refused.Long("at") - server.Now.ToUnixTimeSeconds(), 321, 640);
        using var owner = new HttpPlayer(server.Address, server.CertificateFile) { Device = "desk 2" };
        Assert.True((await LogIn(owner, address, PASSWORD)).Int("userId") > 0);
        // After a day, the tries are forgotten, so one more typo brings no pause.
        await server.Switch("""{"switch":"clock","forwardSeconds":86401}""");
        Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(stranger, address, "a typo")).Text("errorMessage"));
        Assert.True((await LogIn(stranger, address, PASSWORD)).Int("userId") > 0);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_player_who_has_two_accounts_says_which_their_address_opens_and_the_device_opens_the_other(bool staysGuest)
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
        Assert.Equal(staysGuest ? old : guest.Id, (await LogInAsGuest(guest, isPressed: false)).Int("userId"));
    }

    [Fact]
    public async Task A_player_who_has_signed_can_t_take_the_address_that_alone_opens_somebody_else()
    {
        var (own, others) = (NewAddress(), NewAddress());
        using var player = await server.NewGuest();
        await Register(own);
        await Register(others);
        using var other = server.NewPlayer();
        var id = (await LogIn(other, others, PASSWORD)).Int("userId");
        var offer = await Connect(player, others);
        await Connect(player, own);
        Assert.Equal(EmailRefusals.ALREADY_USED, (await Connect(player, others)).Text("errorMessage"));
        // Earlier, the server has offered the player a choice between two purses. Since the player has connected another address, that
        // offer isn't valid any more.
        Assert.False((await player.Ask(new ChooseProfile { UserId = player.Id, VerificationToken = offer.Text("verificationToken") })).Result);
        Assert.Equal(id, (await LogIn(other, others, PASSWORD)).Int("userId"));
    }

    [Fact]
    public async Task The_server_stores_no_password_in_clear_text()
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
