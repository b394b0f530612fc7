using System.Globalization;
using System.Net;
using System.Net.Http.Headers;
using Quillfern.Protocol.Breaks;
using Quillfern.Protocol.Coupons;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.News;
using Quillfern.Server.Breaks;
using Quillfern.Server.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Members;

public sealed class PageTests(ServerFixture server) : IClassFixture<ServerFixture>, IDisposable
{
    private readonly Browser m_Browser = new();

    public void Dispose() => m_Browser.Dispose();

    [Fact]
    public async Task Another_site_can_t_post_through_the_browser()
    {
        using var player = await server.NewGuest();
        var page = (await Config(player)).Text("URL_FORGOT_PASSWORD");
        using var request = new HttpRequestMessage(HttpMethod.Post, page) { Content = new FormUrlEncodedContent([new("email", "a@example.org")]) };
        request.Headers.Add("Origin", "http://elsewhere.example");
        using var answer = await m_Browser.Http.SendAsync(request);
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
            using var answer = await m_Browser.Http.PostAsync(page, content);
            Assert.Equal(HttpStatusCode.BadRequest, answer.StatusCode);
        }
    }

    [Fact]
    public async Task A_break_begins_on_its_page_and_ends_by_the_servers_clock()
    {
        using var player = await server.NewGuest();
        var pairs = await Config(player);
        var credentials = await player.Ask(new GetCredentials { Platform = "Windows 10" });
        var page = $"{string.Format(CultureInfo.InvariantCulture, pairs.Text("SELF_EXCLUSION_URL"), player.Id)}&key={credentials.Token}";
        Assert.Equal("", (await Status()).Status);
        // The page refuses a break for another player.
        Assert.Contains("the game's settings", await m_Browser.Post(
            page.Replace(credentials.Token, $"{player.Id}.9999999999.00", StringComparison.Ordinal), ("length", "1 week")), StringComparison.Ordinal);
        Assert.Contains("Start it now?", await m_Browser.Post(page, ("length", "1 week")), StringComparison.Ordinal);
        Assert.Equal("", (await Status()).Status);
        Assert.Contains("Your break lasts until", await m_Browser.Post(page, ("length", "1 week"), ("sure", "yes")), StringComparison.Ordinal);
        await m_Browser.Post(page, ("length", "1 day"), ("sure", "yes"));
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
            using var answer = await m_Browser.Http.PostAsync(pairs.Text("SELF_EXCLUSION_STATUS_URL"),
                new StringContent($$"""{"userDataToken":"{{credentials.Token}}"}""", null, "application/json"));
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
        await m_Browser.Post($"{(await Config(player)).Text("SELF_EXCLUSION_URL")}&key={token}", ("length", length), ("sure", "yes"));
        var end = await server.Ask(game => game.Features.Get<BreaksFeature>()!.EndOf(player.Id));
        Assert.InRange(end - server.Now.ToUnixTimeSeconds(), days * 86_400 - 60, days * 86_400);
    }

    [Theory]
    [InlineData("en", "2026-12-26 17:38", "until December 26, 2026, 17:38.")]
    [InlineData("de", "2027-03-01 09:05", "am 1. März 2027 um 09:05 Uhr.")]
    [InlineData("fr", "2027-01-01 00:00", "jusqu'au 1er janvier 2027 à 00:00.")]
    [InlineData("ru", "2026-12-26 17:38", "закончится 26 декабря 2026 года в 17:38.")]
    public void Pages_write_dates_in_their_language_and_local_time(string language, string time, string written)
    {
        var end = new DateTimeOffset(DateTime.Parse(time, CultureInfo.InvariantCulture));
        Assert.Contains(written, PageWords.In(language).WithTime("PAGE_ASLEEP_TEXT", end.ToUnixTimeSeconds()), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_coupon_gives_its_things_once_to_each_player_and_guessing_takes_long()
    {
        using var player = await server.NewGuest();
        var first = await player.Ask(new RedeemCoupon { Code = " fern-leaf " });
        Assert.Equal((true, ItemIds.SPIN_TOKEN), (first.Result, first.ItemIds[0]));
        Assert.Equal("COUPON_USED", (await player.Ask(new RedeemCoupon { Code = "FERN-LEAF" })).Message);
        for (var i = 0; i < 10; i++) Assert.Equal("COUPON_UNKNOWN", (await player.Ask(new RedeemCoupon { Code = $"FERN-{i}" })).Message);
        Assert.Equal("COUPON_TOO_MANY_TRIES", (await player.Ask(new RedeemCoupon { Code = "FERN-11" })).Message);
        using var other = await server.NewGuest();
        Assert.True((await other.Ask(new RedeemCoupon { Code = "FERN-LEAF" })).Result);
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
        // The player stays away for a week after the first evening.
        await server.Switch("""{"switch":"clock","forwardSeconds":691200}""");
        var article = (await player.Ask(new GetAnnouncements())).Announcements.Single(static news => news.Action == "show_coupon");
        var texts = LocalisationTable.Read(TextTables.Join(typeof(PageWords).Assembly));
        Assert.All(Language.All, language => Assert.Contains(ServerSettings.FIRST_COUPON, texts.Find(article.Body, language.Name), StringComparison.Ordinal));
        Assert.True((await player.Ask(new RedeemCoupon { Code = ServerSettings.FIRST_COUPON })).Result);
    }

    private static async Task<System.Text.Json.JsonElement> Config(HttpPlayer player) => (await player.Ask("config/get-config")).Member("dataPairList");
}
