using System.Net;
using System.Net.Http.Headers;
using System.Text.RegularExpressions;
using Quillfern.Players;
using Quillfern.Protocol.Breaks;
using Quillfern.Protocol.Coupons;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.News;
using Quillfern.Server.Breaks;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

public sealed partial class PageTests(ServerFixture server) : IClassFixture<ServerFixture>, IDisposable
{
    private readonly HttpClient m_Browser = new();

    public void Dispose() => m_Browser.Dispose();

    [Fact]
    public async Task Where_others_play_a_letter_opens_a_day_later_for_a_week_and_leads_to_a_new_password_once()
    {
        using var owner = await NewMember("lost@example.org", "forgotten");
        using var other = await server.NewGuest();
        var page = (await Config(owner)).Text("URL_FORGOT_PASSWORD");
        foreach (var (hours, opens) in new[] { (0, false), (23, false), (7 * 24, true), (2, false), (25, true) })
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{hours * 3600}}}""");
            // The same words for an address that nobody has.
            foreach (var address in new[] { "Lost@example.org", "nobody@example.org" }) Assert.Equal(opens, (await LetterTo(page, address)).Length > 0);
        }
        for (var i = 0; i < 10; i++) await LogIn(owner, $"lost@example.org:guess {i}");
        Assert.Contains("Too late", await Post(page, ("letter", await LetterTo(page, "nobody@example.org")), ("password", "remembered")), StringComparison.Ordinal);
        var letter = await LetterTo(page, "lost@example.org");
        Assert.Contains("new password holds", await Post(page, ("letter", letter), ("password", "remembered")), StringComparison.Ordinal);
        Assert.Contains("Too late", await Post(page, ("letter", letter), ("password", "once again")), StringComparison.Ordinal);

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
        Assert.NotEmpty(await LetterTo((await Config(owner)).Text("URL_FORGOT_PASSWORD"), "alone@example.org"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task The_owner_is_asked_with_each_log_in_and_opens_the_letter_or_withdraws_it(bool wasMe)
    {
        var address = $"{wasMe}@example.org".ToLowerInvariant();
        using var owner = await NewMember(address, "remembered");
        using var other = await server.NewGuest();
        var page = (await Config(owner)).Text("URL_FORGOT_PASSWORD");
        Assert.Empty(await LetterTo(page, address));
        for (var i = 0; i < 2; i++) Assert.True((await LogIn(owner, $"{address}:remembered")).Long("passwordAskedAt") > 0);
        Assert.Equal(0, (await other.LogIn()).Long("passwordAskedAt"));
        await other.Ask(new AnswerPasswordLetter { WasMe = true });
        Assert.Empty(await LetterTo(page, address));

        Assert.True((await owner.Ask(new AnswerPasswordLetter { WasMe = wasMe })).Success);
        Assert.Equal(0, (await LogIn(owner, $"{address}:remembered")).Long("passwordAskedAt"));
        if (!wasMe) await server.Switch("""{"switch":"clock","forwardSeconds":90000}""");
        Assert.Equal(wasMe, (await LetterTo(page, address)).Length > 0);
    }

    [Fact]
    public async Task Who_begins_anew_with_his_old_address_finds_no_letter_to_the_account_that_is_gone()
    {
        using var player = await NewMember("again@example.org", "forgotten");
        var (gone, page) = (player.Id, (await Config(player)).Text("URL_FORGOT_PASSWORD"));
        await player.Ask(new RequestAccountDeletion());
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{29 * 24 * 3600}}}""");
        await LetterTo(page, "again@example.org");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * 24 * 3600}}}""");
        await server.WaitForLog($"Player {gone} has left for good");
        using var next = await NewMember("again@example.org", "remembered");
        Assert.Equal(0, (await LogIn(next, "again@example.org:remembered")).Long("passwordAskedAt"));
    }

    [Fact]
    public async Task Another_site_can_t_post_through_the_browser()
    {
        using var player = await server.NewGuest();
        var page = (await Config(player)).Text("URL_FORGOT_PASSWORD");
        using var request = new HttpRequestMessage(HttpMethod.Post, page) { Content = new FormUrlEncodedContent([new("email", "a@example.org")]) };
        request.Headers.Add("Origin", "http://elsewhere.example");
        using var answer = await m_Browser.SendAsync(request);
        Assert.Equal(HttpStatusCode.Forbidden, answer.StatusCode);
    }

    [Fact]
    public async Task A_form_that_can_t_be_read_is_refused()
    {
        using var player = await server.NewGuest();
        var page = (await Config(player)).Text("URL_FORGOT_PASSWORD");
        using var cutOff = new StringContent("rubbish");
        cutOff.Headers.ContentType = MediaTypeHeaderValue.Parse("multipart/form-data; boundary=x");
        using var tooMany = new FormUrlEncodedContent(Enumerable.Range(0, 20).Select(static i => KeyValuePair.Create($"field{i}", "")));
        foreach (var content in (HttpContent[])[cutOff, tooMany])
        {
            using var answer = await m_Browser.PostAsync(page, content);
            Assert.Equal(HttpStatusCode.BadRequest, answer.StatusCode);
        }
    }

    [Fact]
    public async Task A_break_begins_on_its_page_and_ends_by_the_servers_clock()
    {
        using var player = await server.NewGuest();
        var pairs = await Config(player);
        var credentials = await player.Ask(new GetCredentials { Platform = "Windows 10" });
        var page = $"{pairs.Text("SELF_EXCLUSION_URL").Replace("{0}", $"{player.Id}", StringComparison.Ordinal)}&key={credentials.Token}";
        Assert.Equal("", (await Status()).Status);
        // Nobody sends another player away.
        Assert.Contains("settings of the game", await Post(page.Replace(credentials.Token, $"{player.Id}.9999999999.00", StringComparison.Ordinal), ("length", "1 week")), StringComparison.Ordinal);
        Assert.Contains("Shall it begin now?", await Post(page, ("length", "1 week")), StringComparison.Ordinal);
        Assert.Equal("", (await Status()).Status);
        Assert.Contains("Your break lasts until", await Post(page, ("length", "1 week"), ("sure", "yes")), StringComparison.Ordinal);
        await Post(page, ("length", "1 day"), ("sure", "yes"));
        var status = await Status();
        Assert.Equal(BreakStatus.BANNED, status.Status);
        await server.Switch("""{"switch":"clock","forwardSeconds":518400}""");
        credentials = await player.Ask(new GetCredentials());
        Assert.Equal(BreakStatus.BANNED, (await Status()).Status);
        await server.Switch("""{"switch":"clock","forwardSeconds":86401}""");
        credentials = await player.Ask(new GetCredentials());
        Assert.Equal("", (await Status()).Status);

        async Task<BreakStatus> Status()
        {
            using var answer = await m_Browser.PostAsync(pairs.Text("SELF_EXCLUSION_STATUS_URL"), new StringContent($$"""{"userDataToken":"{{credentials.Token}}"}""", null, "application/json"));
            return HttpRecord.Read<BreakStatus>(JsonText.Parse(await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync()));
        }
    }

    [Theory]
    [InlineData("1 day", 1)]
    [InlineData("1 week", 7)]
    [InlineData("1 month", 30)]
    [InlineData("6 months", 182)]
    public async Task A_break_is_as_long_as_it_says(string length, int days)
    {
        using var player = await server.NewGuest();
        var token = (await player.Ask(new GetCredentials())).Token;
        await Post($"{(await Config(player)).Text("SELF_EXCLUSION_URL")}&key={token}", ("length", length), ("sure", "yes"));
        var end = await server.Ask(game => game.Features.Get<BreaksFeature>()!.EndOf(player.Id));
        Assert.InRange(end - server.Now.ToUnixTimeSeconds(), days * 86_400 - 60, days * 86_400);
    }

    [Fact]
    public async Task A_coupon_gives_its_things_once_to_each_player_and_guessing_takes_long()
    {
        using var player = await server.NewGuest();
        var first = await player.Ask(new RedeemCoupon { Code = " fern-2026 " });
        Assert.Equal((true, ItemIds.SPIN_TOKEN), (first.Result, first.ItemIds[0]));
        Assert.Equal("COUPON_USED", (await player.Ask(new RedeemCoupon { Code = "FERN-2026" })).Message);
        for (var i = 0; i < 10; i++) Assert.Equal("COUPON_UNKNOWN", (await player.Ask(new RedeemCoupon { Code = $"FERN-{i}" })).Message);
        Assert.Equal("COUPON_TOO_MANY_TRIES", (await player.Ask(new RedeemCoupon { Code = "FERN-11" })).Message);
        using var other = await server.NewGuest();
        Assert.True((await other.Ask(new RedeemCoupon { Code = "FERN-2026" })).Result);
        foreach (var (seconds, answer) in new[] { (3_400, "COUPON_TOO_MANY_TRIES"), (200, "COUPON_UNKNOWN") })
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
            Assert.Equal(answer, (await player.Ask(new RedeemCoupon { Code = "FERN-12" })).Message);
        }
    }

    [Fact]
    public async Task Newcomers_read_the_first_coupon_in_the_paper()
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"clock","forwardSeconds":172801}""");
        var article = (await player.Ask(new GetAnnouncements())).Announcements.Single(static news => news.Action == "show_coupon");
        var texts = LocalisationTable.Read(TextTables.Join(typeof(Http.PageWords).Assembly));
        Assert.All(Language.All, language => Assert.Contains(ServerSettings.FIRST_COUPON, texts.Find(article.Body, language.Name), StringComparison.Ordinal));
        Assert.True((await player.Ask(new RedeemCoupon { Code = ServerSettings.FIRST_COUPON })).Result);
    }

    private async Task<HttpPlayer> NewMember(string address, string password)
    {
        var player = server.NewPlayer();
        await player.Ask(new CreateEmailAccount { Email = address, Password = password });
        Assert.True((await LogIn(player, $"{address}:{password}")).Int("userId") > 0);
        return player;
    }

    private static Task<System.Text.Json.JsonElement> LogIn(HttpPlayer player, string token) => player.LogIn(EmailCredentials.PROVIDER, token);

    /// <summary>What opens the letter; empty while it is closed.</summary>
    private async Task<string> LetterTo(string page, string address)
    {
        var text = await Post(page, ("email", address));
        Assert.Contains("Your letter", text, StringComparison.Ordinal);
        return Letter().Match(text).Groups[1].Value;
    }

    private static async Task<System.Text.Json.JsonElement> Config(HttpPlayer player) => (await player.Ask("config/get-config")).Member("dataPairList");

    private async Task<string> Post(string page, params (string Key, string Value)[] fields)
    {
        using var answer = await m_Browser.PostAsync(page, new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Key, field.Value))));
        return await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync();
    }

    [GeneratedRegex("letter=(\\w+)")]
    private static partial Regex Letter();
}
