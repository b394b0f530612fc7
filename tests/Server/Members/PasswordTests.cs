using System.Text.Json;
using Quillfern.Players;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Social;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

/// <summary>A family shares the computer: anybody can ask for a letter to a new password, and sit down where somebody else is logged in.</summary>
public sealed class PasswordTests(ServerFixture server) : IClassFixture<ServerFixture>, IDisposable
{
    private const int DAY = 24 * 60 * 60;
    private const string OWN = "only she knows", THIEFS = "a thief's";

    private readonly Browser m_Browser = new();

    public void Dispose() => m_Browser.Dispose();

    [Fact]
    public async Task Where_others_play_a_letter_opens_a_day_later_for_a_week_and_leads_to_a_new_password_once()
    {
        using var owner = await NewMember("lost@example.org", "forgotten");
        using var other = await server.NewGuest();
        var page = await PageFor(owner);
        foreach (var (hours, opens) in new[] { (0, false), (23, false), (7 * 24, true), (2, false), (25, true) })
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{hours * 3600}}}""");
            // The same words for an address that nobody has.
            foreach (var address in new[] { "Lost@example.org", "nobody@example.org" }) Assert.Equal(opens, (await m_Browser.LetterTo(page, address)).Length > 0);
        }
        for (var i = 0; i < 10; i++) await LogIn(owner, $"lost@example.org:guess {i}");
        Assert.Contains("Too late", await m_Browser.Post(page, ("letter", await m_Browser.LetterTo(page, "nobody@example.org")), ("password", "remembered")), StringComparison.Ordinal);
        var letter = await m_Browser.LetterTo(page, "lost@example.org");
        Assert.Contains("new password is set", await m_Browser.Post(page, ("letter", letter), ("password", "remembered")), StringComparison.Ordinal);
        Assert.Contains("Too late", await m_Browser.Post(page, ("letter", letter), ("password", "once again")), StringComparison.Ordinal);

        Assert.True((await LogIn(owner, "lost@example.org:remembered")).Int("userId") > 0);
        Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(owner, "lost@example.org:once again")).Text("errorMessage"));
        var old = await LogIn(owner, "lost@example.org:forgotten");
        Assert.Equal(EmailRefusals.CHANGED, old.Text("errorMessage"));
        Assert.InRange(server.Now.ToUnixTimeSeconds() - old.Long("at"), 0, 60);
    }

    [Fact]
    public async Task Who_plays_alone_gets_his_letter_at_once()
    {
        using var owner = await NewMember("alone@example.org", "forgotten");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * 24 * 3600}}}""");
        Assert.NotEmpty(await m_Browser.LetterTo(await PageFor(owner), "alone@example.org"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task The_owner_is_asked_with_each_log_in_and_opens_the_letter_or_withdraws_it(bool wasMe)
    {
        var address = $"{wasMe}@example.org".ToLowerInvariant();
        using var owner = await NewMember(address, "remembered");
        using var other = await server.NewGuest();
        var page = await PageFor(owner);
        Assert.Empty(await m_Browser.LetterTo(page, address));
        for (var i = 0; i < 2; i++) Assert.True((await LogIn(owner, $"{address}:remembered", isWritten: true)).Long("passwordAskedAt") > 0);
        Assert.Equal(0, (await other.LogIn()).Long("passwordAskedAt"));
        await other.Ask(new AnswerPasswordLetter { WasMe = true });
        Assert.Empty(await m_Browser.LetterTo(page, address));

        Assert.True((await owner.Ask(new AnswerPasswordLetter { WasMe = wasMe })).Success);
        Assert.Equal(0, (await LogIn(owner, $"{address}:remembered")).Long("passwordAskedAt"));
        if (!wasMe) await server.Switch("""{"switch":"clock","forwardSeconds":90000}""");
        Assert.Equal(wasMe, (await m_Browser.LetterTo(page, address)).Length > 0);
    }

    [Fact]
    public async Task Who_begins_anew_with_his_old_address_finds_no_letter_to_the_account_that_is_gone()
    {
        using var player = await NewMember("again@example.org", "forgotten");
        var (gone, page) = (player.Id, await PageFor(player));
        await player.Ask(new RequestAccountDeletion());
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{29 * 24 * 3600}}}""");
        await m_Browser.LetterTo(page, "again@example.org");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * 24 * 3600}}}""");
        await server.WaitForLog($"Player {gone} has left for good");
        using var next = await NewMember("again@example.org", "remembered");
        Assert.Equal(0, (await LogIn(next, "again@example.org:remembered")).Long("passwordAskedAt"));
    }

    /// <summary>He has chosen one password after the other, so many days apart, and waits for the next letter already.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(2, 2)]
    [InlineData(2, 40)]
    [InlineData(2, 180)]
    public async Task Whose_purse_somebody_has_taken_by_letters_has_it_back_with_the_password_that_she_alone_knows(params int[] days)
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        foreach (var (i, after) in days.Index())
        {
            Assert.Empty(await m_Browser.LetterTo(page, address));
            await ReplacePassword(page, address, $"a thief's {i}", after);
        }
        Assert.Equal(purse, (await LogIn(thief, $"{address}:a thief's {days.Length - 1}", isWritten: true)).Int("userId"));
        await m_Browser.LetterTo(page, address);

        // What her device remembers tells nothing of who sits there.
        var remembered = await LogIn(owner, $"{address}:{OWN}");
        Assert.Equal((EmailRefusals.CHANGED, false), (remembered.Text("errorMessage"), remembered.Bool("canTakeBack")));
        Assert.True((await LogIn(owner, $"{address}:{OWN}", isWritten: true)).Bool("canTakeBack"));
        Assert.True((await owner.Ask(new TakePasswordBack { ProviderToken = $"{address}:{OWN}" })).Success);
        Assert.Equal(410, (await thief.Ask("config/get-game-data")).Int("messageCode"));
        Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        foreach (var i in Enumerable.Range(0, days.Length)) Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(thief, $"{address}:a thief's {i}", isWritten: true)).Text("errorMessage"));

        // The next letter takes so long that she comes by meanwhile.
        foreach (var (wait, opens) in new[] { (0, false), (29, false), (2, true) })
        {
            await Pass(wait);
            Assert.Equal(opens, (await m_Browser.LetterTo(page, address)).Length > 0);
        }
    }

    /// <summary>He makes her purse the guest's of his own device, and then signs for it. What he has put in its place he may have deleted.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public async Task Who_puts_his_own_purse_in_the_place_of_hers_finds_it_there_again_when_she_is_back(bool isDeleted, bool isNamedAnew)
    {
        var (address, others) = (NewAddress(), NewAddress());
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (hers, his, page) = (owner.Id, thief.Id, await PageFor(owner));
        await ReplacePassword(page, address, THIEFS);
        var offer = await Connect(thief, address);
        Assert.True((await thief.Ask(new ChooseProfile { UserId = his, VerificationToken = offer.VerificationToken })).Result);
        Assert.Equal(hers, (await thief.LogIn()).Int("userId"));
        await thief.Ask(new CreateEmailAccount { Email = others, Password = THIEFS });
        await Connect(thief, others);
        if (isDeleted)
        {
            await LogIn(thief, $"{address}:{THIEFS}");
            await thief.Ask(new RequestAccountDeletion());
            await Pass(31);
            await server.WaitForLog($"Player {his} has left for good");
            if (isNamedAnew)
            {
                Assert.True((await thief.Ask(new CreateEmailAccount { Email = address, Password = THIEFS })).Success);
                his = (await LogIn(thief, $"{address}:{THIEFS}")).Int("userId");
            }
        }

        Assert.True((await owner.Ask(new TakePasswordBack { ProviderToken = $"{address}:{OWN}" })).Success);
        Assert.Equal(hers, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        var opened = (await LogIn(thief, $"{others}:{THIEFS}")).Int("userId");
        if (isDeleted && !isNamedAnew) Assert.NotEqual(hers, opened);
        else Assert.Equal(his, opened);
        Assert.NotEqual(hers, (await thief.LogIn()).Int("userId"));
    }

    /// <summary>For the address by which he has signed for her purse he has chosen a new password, too: the one before it was good for hers.</summary>
    [Fact]
    public async Task Whose_address_has_opened_her_purse_for_a_while_can_t_take_it_back()
    {
        var (address, others) = (NewAddress(), NewAddress());
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (hers, page) = (owner.Id, await PageFor(owner));
        await ReplacePassword(page, address, THIEFS);
        var offer = await Connect(thief, address);
        await thief.Ask(new ChooseProfile { UserId = thief.Id, VerificationToken = offer.VerificationToken });
        Assert.Equal(hers, (await thief.LogIn()).Int("userId"));
        await thief.Ask(new CreateEmailAccount { Email = others, Password = THIEFS });
        await Connect(thief, others);
        await ReplacePassword(page, others, "another one");

        await owner.Ask(new TakePasswordBack { ProviderToken = $"{address}:{OWN}" });
        if ((await LogIn(thief, $"{others}:{THIEFS}", isWritten: true)).Bool("canTakeBack")) await thief.Ask(new TakePasswordBack { ProviderToken = $"{others}:{THIEFS}" });
        Assert.Equal(hers, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
    }

    [Fact]
    public async Task Who_still_chooses_a_purse_for_her_address_when_she_is_back_comes_too_late()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (hers, page) = (owner.Id, await PageFor(owner));
        await ReplacePassword(page, address, THIEFS);
        var offer = await Connect(thief, address);
        await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        await owner.Ask(new TakePasswordBack { ProviderToken = $"{address}:{OWN}" });
        Assert.False((await thief.Ask(new ChooseProfile { UserId = thief.Id, VerificationToken = offer.VerificationToken })).Result);
        Assert.Equal(hers, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
    }

    [Fact]
    public async Task Who_has_changed_his_password_himself_can_t_be_thrown_out_by_whoever_knows_the_old_one()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "everybody knows");
        using var relative = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        await m_Browser.LetterTo(page, address);
        await LogIn(owner, $"{address}:everybody knows", isWritten: true);
        Assert.Equal(0, (await owner.Ask(new AnswerPasswordLetter { WasMe = true })).OpensAt);
        await ChoosePassword(page, address, OWN);

        Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(relative, $"{address}:everybody knows", isWritten: true)).Text("errorMessage"));
        await relative.Ask("user/take-password-back", new() { ["providerToken"] = $"{address}:everybody knows" });
        Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
    }

    /// <summary>A letter that the owner's yes has opened lies there for whoever comes by. Later it isn't hers any more.</summary>
    [Fact]
    public async Task Whose_open_letter_somebody_else_finds_has_her_purse_back_all_the_same()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var page = await PageFor(owner);
        await m_Browser.LetterTo(page, address);
        await LogIn(owner, $"{address}:{OWN}", isWritten: true);
        await owner.Ask(new AnswerPasswordLetter { WasMe = true });
        await server.Switch("""{"switch":"clock","forwardSeconds":1200}""");
        await ChoosePassword(page, address, THIEFS);
        Assert.True((await LogIn(owner, $"{address}:{OWN}", isWritten: true)).Bool("canTakeBack"));
    }

    /// <summary>The device has logged her in by itself, or she has done so and gone to the kitchen.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_sits_down_at_somebody_elses_game_says_yes_in_vain_and_she_is_asked_again(bool hasWritten)
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var other = await server.NewGuest();
        var page = await PageFor(owner);
        await LogIn(owner, $"{address}:{OWN}", hasWritten);
        await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        using var line = new SocialPlayer(server.Address, owner);
        await line.Join();
        await m_Browser.LetterTo(page, address);
        await line.Wait(SocialCommands.ON_STANDING_CHANGED);
        var asked = (await owner.PostForAll(new CatchUp().Path, owner.Write([]))).Single(static answer => answer.Text("cmd") == "PasswordAsked");

        Assert.InRange((await owner.Ask(new AnswerPasswordLetter { WasMe = true })).OpensAt - asked.Long("passwordAskedAt"), DAY - 60, DAY + 60);
        Assert.Empty(await m_Browser.LetterTo(page, address));
        Assert.Equal(asked.Long("passwordAskedAt"), (await LogIn(owner, $"{address}:{OWN}")).Long("passwordAskedAt"));
    }

    [Fact]
    public async Task Who_finds_the_question_still_open_when_she_has_gone_says_yes_in_vain()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var other = await server.NewGuest();
        await m_Browser.LetterTo(await PageFor(owner), address);
        await LogIn(owner, $"{address}:{OWN}", isWritten: true);
        await server.Switch("""{"switch":"clock","forwardSeconds":1200}""");
        Assert.True((await owner.Ask(new AnswerPasswordLetter { WasMe = true })).OpensAt > 0);
    }

    /// <summary>He has forgotten the first one long ago.</summary>
    [Fact]
    public async Task A_password_that_has_held_for_long_is_its_players_own_however_he_came_to_it()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "long forgotten");
        using var thief = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        foreach (var (after, password) in new[] { (2, OWN), (60, THIEFS), (2, "one more of his") })
            await ReplacePassword(page, address, password, after);
        Assert.True((await owner.Ask(new TakePasswordBack { ProviderToken = $"{address}:{OWN}" })).Success);
        Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        // Whoever has had it before that is still the first.
        Assert.True((await LogIn(owner, $"{address}:long forgotten", isWritten: true)).Bool("canTakeBack"));
    }

    [Fact]
    public async Task Who_knows_todays_password_has_no_more_tries_at_the_old_one_by_writing_his_own_in_between()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        await ReplacePassword(page, address, THIEFS);
        List<string> refusals = [];
        for (var i = 0; i < 12; i++)
        {
            refusals.Add((await LogIn(thief, $"{address}:guess {i}", isWritten: true)).Text("errorMessage"));
            Assert.Equal(purse, (await LogIn(thief, $"{address}:{THIEFS}", isWritten: true)).Int("userId"));
        }
        Assert.Equal(EmailRefusals.TOO_MANY_TRIES, refusals[^1]);
    }

    private static string NewAddress() => $"{Guid.NewGuid():n}@example.org";

    private Task Pass(int days) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * DAY}}}""");

    /// <summary>By a letter for which somebody has asked so many days before.</summary>
    private async Task ReplacePassword(string page, string address, string password, int days = 2)
    {
        await m_Browser.LetterTo(page, address);
        await Pass(days);
        await ChoosePassword(page, address, password);
    }

    /// <summary>With the password that he has chosen for it.</summary>
    private static Task<AccountConnected> Connect(HttpPlayer thief, string address) =>
        thief.Ask(new ConnectAccount { Provider = EmailCredentials.PROVIDER, ProviderToken = $"{address}:{THIEFS}" });

    private async Task ChoosePassword(string page, string address, string password) => Assert.Contains(
        "new password is set", await m_Browser.Post(page, ("letter", await m_Browser.LetterTo(page, address)), ("password", password)), StringComparison.Ordinal);

    private async Task<HttpPlayer> NewMember(string address, string password)
    {
        var player = server.NewPlayer();
        await player.Ask(new CreateEmailAccount { Email = address, Password = password });
        Assert.True((await LogIn(player, $"{address}:{password}")).Int("userId") > 0);
        return player;
    }

    private static Task<JsonElement> LogIn(HttpPlayer player, string token, bool isWritten = false) => player.LogIn(EmailCredentials.PROVIDER, token, isWritten);

    private static async Task<string> PageFor(HttpPlayer player) => (await player.Ask("config/get-config")).Member("dataPairList").Text("URL_FORGOT_PASSWORD");
}
