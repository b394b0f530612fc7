using System.Globalization;
using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Social;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

/// <summary>
/// A family shares the computer. Anybody can request a letter that leads to a new password, or use the game while somebody else is logged
/// in.
/// </summary>
public sealed class PasswordTests(ServerFixture server) : IClassFixture<ServerFixture>, IDisposable
{
    private const int DAY = 24 * 60 * 60;
    private const string OWN = "only she knows", THIEFS = "a thief's";

    private readonly Browser m_Browser = new();

    public void Dispose() => m_Browser.Dispose();

    [Fact]
    public async Task If_others_play_here_a_letter_opens_a_day_later_for_a_week_and_leads_to_a_new_password_once()
    {
        using var owner = await NewMember("lost@example.org", "forgotten");
        using var other = await server.NewGuest();
        var page = await PageFor(owner);
        foreach (var (hours, opens) in new[] { (0, false), (23, false), (7 * 24, true), (2, false), (25, true) })
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{hours * 3600}}}""");
            // The page says the same for an address that nobody has.
            foreach (var address in new[] { "Lost@example.org", "nobody@example.org" })
                Assert.Equal(opens, (await m_Browser.LetterTo(page, address)).Length > 0);
        }
        for (var i = 0; i < 10; i++) await LogIn(owner, $"lost@example.org:guess {i}");
        Assert.Contains("Too late",
            await m_Browser.SetPassword(page, "remembered", ("letter", await m_Browser.LetterTo(page, "nobody@example.org"))), StringComparison.Ordinal);
        var letter = await m_Browser.LetterTo(page, "lost@example.org");
        Assert.Contains("new password is set", await m_Browser.SetPassword(page, "remembered", ("letter", letter)), StringComparison.Ordinal);
        Assert.Contains("Too late", await m_Browser.SetPassword(page, "once again", ("letter", letter)), StringComparison.Ordinal);

        Assert.True((await LogIn(owner, "lost@example.org:remembered")).Int("userId") > 0);
        Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(owner, "lost@example.org:once again")).Text("errorMessage"));
        var old = await LogIn(owner, "lost@example.org:forgotten");
        Assert.Equal(EmailRefusals.CHANGED, old.Text("errorMessage"));
        Assert.InRange(server.Now.ToUnixTimeSeconds() - old.Long("at"), 0, 60);
    }

    [Fact]
    public async Task A_player_who_plays_alone_gets_their_letter_at_once()
    {
        using var owner = await NewMember("alone@example.org", "forgotten");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * 24 * 3600}}}""");
        Assert.True((await LogIn(owner, "alone@example.org:forgotten")).Int("userId") > 0);
        var page = await PageFor(owner);
        foreach (var address in new[] { "alone@example.org", "nobody-yet@example.org" }) Assert.NotEmpty(await m_Browser.LetterTo(page, address));
    }

    [Theory]
    [InlineData(5, true)]
    [InlineData(7, false)]
    public async Task An_open_letter_expires_after_a_week(int days, bool opens)
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "forgotten");
        using var other = await server.NewGuest();
        var page = await PageFor(owner);
        await m_Browser.LetterTo(page, address);
        await Pass(2);
        var letter = await m_Browser.LetterTo(page, address);
        await Pass(days);
        Assert.Equal(opens, (await m_Browser.SetPassword(page, "remembered", ("letter", letter)))
            .Contains("new password is set", StringComparison.Ordinal));
    }

    [Fact]
    public async Task A_typo_in_a_new_password_changes_nothing()
    {
        var (address, page, letter) = await Forget();
        foreach (var form in ((string, string)[][])[[("letter", letter)], [("email", address), ("old", OWN)]])
            Assert.Contains("aren't the same", await m_Browser.Post(page, [.. form, ("password", "remembered"), ("again", "remembred")]), StringComparison.Ordinal);
        using var owner = server.NewPlayer();
        Assert.True((await LogIn(owner, $"{address}:{OWN}")).Int("userId") > 0);

        Assert.Contains("new password is set", await m_Browser.SetPassword(page, "remembered", ("letter", letter)), StringComparison.Ordinal);
        // The password from before the letter can still reclaim the purse when the new one has been exchanged, too.
        Assert.Contains("an older password", await m_Browser.SetPassword(page, "much better", ("email", address), ("old", "remembered")), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_letter_is_used_up_only_with_the_password_that_it_sets()
    {
        var (_, page, letter) = await Forget();
        await server.Ask(static world => world.Database.Execute(
            $"CREATE TRIGGER broken BEFORE UPDATE OF password ON email_account BEGIN SELECT raise(ABORT, 'The disk is full.'); END"));
        await Assert.ThrowsAsync<HttpRequestException>(() => m_Browser.SetPassword(page, "remembered", ("letter", letter)));
        await server.Ask(static world => world.Database.Execute($"DROP TRIGGER broken"));

        // Two windows send the letter at the same time.
        var answers = await Task.WhenAll(
            new[] { "remembered", "once again" }.Select(password => m_Browser.SetPassword(page, password, ("letter", letter))));
        Assert.Single(answers, static answer => answer.Contains("new password is set", StringComparison.Ordinal));
    }

    [Fact]
    public async Task The_owner_is_asked_at_each_log_in_until_she_withdraws_the_letter()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var other = await server.NewGuest();
        var page = await PageFor(owner);
        Assert.Empty(await m_Browser.LetterTo(page, address));
        await other.Ask(new WithdrawPasswordLetter());
        for (var i = 0; i < 2; i++) Assert.True((await LogIn(owner, $"{address}:{OWN}")).Long("passwordAskedAt") > 0);
        Assert.Equal(0, (await other.LogIn()).Long("passwordAskedAt"));

        await owner.Ask(new WithdrawPasswordLetter());
        Assert.Equal(0, (await LogIn(owner, $"{address}:{OWN}")).Long("passwordAskedAt"));
        await Pass(1);
        Assert.Empty(await m_Browser.LetterTo(page, address));
    }

    [Fact]
    public async Task A_player_who_starts_again_with_their_old_address_finds_no_letter_to_the_account_that_is_gone()
    {
        using var player = await NewMember("again@example.org", "forgotten");
        var (gone, page) = (player.Id, await PageFor(player));
        await player.Ask(new RequestAccountDeletion());
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{29 * 24 * 3600}}}""");
        await m_Browser.LetterTo(page, "again@example.org");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * 24 * 3600}}}""");
        await server.WaitForLog($"The account of player {gone} has been deleted");
        // Anybody can request a letter for an address that has no account yet.
        await m_Browser.LetterTo(page, "again@example.org");
        using var next = await NewMember("again@example.org", "remembered");
        Assert.Equal(0, (await LogIn(next, "again@example.org:remembered")).Long("passwordAskedAt"));
    }

    /// <summary>
    /// A thief has replaced the password by letter, once or several times with so many days in between, and has just requested another
    /// letter.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(2, 2)]
    [InlineData(2, 40)]
    [InlineData(2, 180)]
    public async Task An_owner_gets_a_purse_that_was_taken_by_letters_back_with_the_password_that_she_alone_knows(params int[] days)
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

        // The device logs in by itself with the password that it remembers. That doesn't prove that the owner is there.
        var remembered = await LogIn(owner, $"{address}:{OWN}");
        Assert.Equal((EmailRefusals.CHANGED, false), (remembered.Text("errorMessage"), remembered.Bool("canTakeBack")));
        Assert.True((await LogIn(owner, $"{address}:{OWN}", isWritten: true)).Bool("canTakeBack"));
        Assert.True((await owner.Ask(new RestorePassword { ProviderToken = $"{address}:{OWN}" })).Success);
        Assert.Equal(410, (await thief.Ask("config/get-game-data")).Int("messageCode"));
        Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        foreach (var i in Enumerable.Range(0, days.Length))
            Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(thief, $"{address}:a thief's {i}", isWritten: true)).Text("errorMessage"));
    }

    [Fact]
    public async Task An_account_that_can_still_be_reclaimed_is_not_replaced_at_its_address()
    {
        var (address, others) = (NewAddress(), NewAddress());
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (hers, his) = (owner.Id, thief.Id);
        await ReplacePassword(await PageFor(owner), address, THIEFS);
        var offer = await Connect(thief, address);
        Assert.InRange(offer.KeptUntil - server.Now.ToUnixTimeSeconds(), 365 * DAY - 60, 365 * DAY);
        Assert.False((await thief.Ask(new ChooseProfile { UserId = his, VerificationToken = offer.VerificationToken })).Result);
        await thief.Ask(new CreateEmailAccount { Email = others, Password = THIEFS });
        Assert.Equal(hers, (await LogIn(thief, $"{address}:{THIEFS}")).Int("userId"));
        var refused = await Assert.ThrowsAsync<InvalidOperationException>(() => Connect(thief, others));
        Assert.Contains(EmailRefusals.ALREADY_USED, refused.Message, StringComparison.Ordinal);

        await owner.Ask(new RestorePassword { ProviderToken = $"{address}:{OWN}" });
        Assert.Equal(hers, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        Assert.NotEqual(hers, (await LogIn(thief, $"{others}:{THIEFS}")).Int("userId"));
    }

    [Fact]
    public async Task A_choice_of_purse_comes_too_late_when_the_owner_is_back()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var thief = await server.NewGuest();
        var (hers, page) = (owner.Id, await PageFor(owner));
        await ReplacePassword(page, address, THIEFS);
        var offer = await Connect(thief, address);
        await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        await owner.Ask(new RestorePassword { ProviderToken = $"{address}:{OWN}" });
        Assert.False((await thief.Ask(new ChooseProfile { UserId = thief.Id, VerificationToken = offer.VerificationToken })).Result);
        Assert.Equal(hers, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
    }

    [Fact]
    public async Task A_player_who_has_changed_their_password_themselves_can_t_be_thrown_out_by_anybody_who_knows_the_old_one()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "everybody knows");
        using var relative = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        Assert.DoesNotContain("new password is set", await Exchange("a guess"), StringComparison.Ordinal);
        Assert.Contains("new password is set", await Exchange("everybody knows"), StringComparison.Ordinal);

        Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(relative, $"{address}:everybody knows", isWritten: true)).Text("errorMessage"));
        await relative.Ask("user/take-password-back", new() { ["providerToken"] = $"{address}:everybody knows" });
        Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));

        Task<string> Exchange(string old) => m_Browser.SetPassword(page, OWN, ("email", address), ("old", old));
    }

    [Fact]
    public async Task An_open_game_learns_of_the_letter_at_once()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        using var other = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, owner);
        await line.Join();
        await m_Browser.LetterTo(await PageFor(owner), address);
        await line.Wait(SocialCommands.ON_STANDING_CHANGED);
        Assert.Contains(await owner.PostForAll(new CatchUp().Path, owner.Write([])), static answer => answer.Text("cmd") == "PasswordAsked");
    }

    /// <summary>The owner has forgotten the first password long ago.</summary>
    [Fact]
    public async Task A_password_that_has_held_for_long_is_its_players_own_however_they_came_to_it()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "long forgotten");
        using var thief = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        foreach (var (after, password) in new[] { (2, OWN), (60, THIEFS), (2, "one more of his") })
            await ReplacePassword(page, address, password, after);
        Assert.True((await owner.Ask(new RestorePassword { ProviderToken = $"{address}:{OWN}" })).Success);
        Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        // The earlier password can still reclaim the purse.
        Assert.True((await LogIn(owner, $"{address}:long forgotten", isWritten: true)).Bool("canTakeBack"));
    }

    /// <summary>The owner has forgotten her first password and has chosen her present one by letter.</summary>
    [Fact]
    public async Task A_password_reclaims_the_purse_after_each_letter()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "forgotten");
        using var thief = await server.NewGuest();
        var (purse, page) = (owner.Id, await PageFor(owner));
        await ReplacePassword(page, address, OWN);
        for (var i = 0; i < 2; i++)
        {
            await ReplacePassword(page, address, $"a thief's {i}");
            Assert.True((await owner.Ask(new RestorePassword { ProviderToken = $"{address}:{OWN}" })).Success);
            Assert.Equal(purse, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
        }
    }

    /// <summary>In the second case, the password set by letter is the same as the one before.</summary>
    [Theory]
    [InlineData("chosen by letter")]
    [InlineData("everybody knows")]
    public async Task A_replaced_password_is_never_valid_again_once_it_is_exchanged_on_the_page(string byLetter)
    {
        var address = NewAddress();
        using var owner = await NewMember(address, "everybody knows");
        using var relative = await server.NewGuest();
        var page = await PageFor(owner);
        await m_Browser.LetterTo(page, address);
        await Pass(2);
        var told = await m_Browser.SetPassword(page, byLetter, ("letter", await m_Browser.LetterTo(page, address)));
        Assert.Contains(
            $"Until {server.Now.AddDays(365).ToLocalTime().ToString("MMMM d, yyyy", CultureInfo.InvariantCulture)}, an older password", told, StringComparison.Ordinal);

        told = await m_Browser.SetPassword(page, OWN, ("email", address), ("old", "everybody knows"));
        Assert.DoesNotContain("an older password", told, StringComparison.Ordinal);
        foreach (var old in new[] { "everybody knows", byLetter })
            Assert.Equal(EmailRefusals.INCORRECT, (await LogIn(relative, $"{address}:{old}", isWritten: true)).Text("errorMessage"));
        Assert.Equal(owner.Id, (await LogIn(owner, $"{address}:{OWN}")).Int("userId"));
    }

    [Fact]
    public async Task A_purse_gets_no_second_address()
    {
        using var owner = await NewMember(NewAddress(), OWN);
        var second = NewAddress();
        await owner.Ask(new CreateEmailAccount { Email = second, Password = THIEFS });
        var refused = await Assert.ThrowsAsync<InvalidOperationException>(() => Connect(owner, second));
        Assert.Contains(EmailRefusals.ALREADY_USED, refused.Message, StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_player_who_knows_todays_password_has_no_more_tries_at_the_old_one_by_writing_their_own_in_between()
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
        Assert.Contains(EmailRefusals.TOO_MANY_TRIES, refusals);
    }

    /// <summary>Creates an account with the password <see cref="OWN"/>, and a letter that is open.</summary>
    private async Task<(string Address, string Page, string Letter)> Forget()
    {
        var address = NewAddress();
        using var owner = await NewMember(address, OWN);
        var page = await PageFor(owner);
        await m_Browser.LetterTo(page, address);
        await Pass(2);
        return (address, page, await m_Browser.LetterTo(page, address));
    }

    private static string NewAddress() => $"{Guid.NewGuid():n}@example.org";

    private Task Pass(int days) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * DAY}}}""");

    /// <summary>Replaces the password by a letter that was requested so many days before.</summary>
    private async Task ReplacePassword(string page, string address, string password, int days = 2)
    {
        await m_Browser.LetterTo(page, address);
        await Pass(days);
        await ChoosePassword(page, address, password);
    }

    /// <summary>Connects an email address to the thief's guest account, with a password of the thief's choice.</summary>
    private static Task<AccountConnected> Connect(HttpPlayer thief, string address) =>
        thief.Ask(new ConnectAccount { Provider = EmailCredentials.PROVIDER, ProviderToken = $"{address}:{THIEFS}" });

    private async Task ChoosePassword(string page, string address, string password) => Assert.Contains(
        "new password is set", await m_Browser.SetPassword(page, password, ("letter", await m_Browser.LetterTo(page, address))),
            StringComparison.Ordinal);

    private async Task<HttpPlayer> NewMember(string address, string password)
    {
        var player = server.NewPlayer();
        await player.Ask(new CreateEmailAccount { Email = address, Password = password });
        Assert.True((await LogIn(player, $"{address}:{password}")).Int("userId") > 0);
        return player;
    }

    private static Task<JsonElement> LogIn(HttpPlayer player, string token, bool isWritten = false) =>
        player.LogIn(EmailCredentials.PROVIDER, token, isWritten);

    private static async Task<string> PageFor(HttpPlayer player) => (await player.Ask("config/get-config")).Member("dataPairList").Text("URL_FORGOT_PASSWORD");
}
