/*
 * Checks when news articles appear for a player, and that they stay once they have appeared. The
 * tests set a guest's level, move the server's clock forward by whole days or begin events, and
 * then ask for the announcements and compare headlines. All tests of the class share one server
 * and its clock, so events and time that one test has moved are still there for the next.
 */
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.News;
using Quillfern.Server.News;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.News;

public sealed class NewsTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>Games ask for the article when the event begins, and some of their clocks are a little ahead.</summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(600, 0)]
    public async Task An_event_has_its_article_as_soon_as_a_game_may_ask_for_it(int startsIn, int articles)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.ROLLING_PARTY}}","startsIn":{{startsIn}},"seconds":6000}""");
        Assert.Equal(articles, (await player.Ask(new GetAnnouncements())).Announcements.Count(static news => news.Headline == "NEWS_PARTY"));
    }

    /// <summary>
    /// Each new article brings a letter, except the one whose words the merchant's message has. The player misses some days, so that several
    /// articles wait for them.
    /// </summary>
    [Fact]
    public async Task One_new_article_appears_on_a_day_besides_a_poster_and_none_comes_twice()
    {
        await server.Switch("""{"switch":"plan"}""");
        await server.ForwardTo(DayOfWeek.Thursday);
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        // Ids of the articles that earlier questions have brought; told gathers the headlines for
        // the check at the end.
        HashSet<long> known = [];
        List<string> told = [];
        // These are 25 rounds over 28 days: two single days, a gap of four, and 22 single days.
        foreach (var days in (int[])[1, 1, 4, .. Enumerable.Repeat(1, 22)])
        {
            // The first question of a round may bring one new article at most, even after the gap
            // of four days. The second, asked at the same time, must bring none.
            for (var question = 0; question < 2; question++)
            {
                // Articles with a frequency stay in the list although their ids are known, so they
                // count against the limit below again unless they have priority.
                var news = (await player.Ask(new GetAnnouncements())).Announcements.Where(one => !known.Contains(one.Id) || one.Frequency.Length > 0).ToArray();
                Assert.InRange(news.Count(static one => !one.HasPriority && one.Headline != "NEWS_VAULT"), 0, question == 0 ? 1 : 0);
                known.UnionWith(news.Select(static one => one.Id));
                told.AddRange(news.Select(static one => one.Headline));
            }
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 86_400}}}""");
        }
        // After the 28 days, the headline of each event that the news feature knows must have come
        // up at least once.
        foreach (var (kind, key) in await server.Ask(game => game.Features.Get<NewsFeature>()!.Events)) Assert.Contains("NEWS_" + key, told);
    }

    /// <summary>Other articles wait, too, and would come first.</summary>
    [Fact]
    public async Task The_article_about_the_bank_appears_with_the_merchants_message_so_that_no_letter_repeats_it()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":5}""");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{3 * 86_400}}}""");
        await server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.VAULT_MULTIPLIER}}","startsIn":0,"seconds":6000}""");
        await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"BankMessage"}""");
        Assert.Contains((await player.Ask(new GetAnnouncements())).Announcements, static news => news.Headline == "NEWS_VAULT");
    }

    [Fact]
    public async Task Articles_that_a_beginner_has_found_in_the_paper_stay_there_when_letters_begin()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{Announcement.LEVEL_WITH_LETTERS - 1}}}""");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{3 * 86_400}}}""");
        var found = await Read();
        Assert.Contains("NEWS_COUPON", found);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{Announcement.LEVEL_WITH_LETTERS}}}""");
        // The second reading may hold more headlines than the first, but none of the first may be
        // missing.
        Assert.Superset(found, await Read());

        async Task<HashSet<string>> Read() => [.. (await player.Ask(new GetAnnouncements())).Announcements.Select(static news => news.Headline)];
    }

    /// <summary>Earlier versions let all articles appear at once, and recorded none of them.</summary>
    [Fact]
    public async Task Articles_that_an_earlier_version_has_shown_stay_after_the_update()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{Announcement.LEVEL_WITH_LETTERS - 1}}}""");
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{4 * 86_400}}}""");
        foreach (var kind in (string[])[GameEventKinds.ROLLING_PARTY, GameEventKinds.ALL_IN_OR_FOLD]) await Begin(kind, 3 * 86_400);
        var shown = await Read();
        Assert.Equal(5, shown.Count);
        // Brings the data back to the state of the earlier version: the player's article records
        // are deleted and the feature's step count is set to 1. This has to happen before the
        // restart, so that the new start finds the old state.
        await server.Ask(world =>
        {
            world.Database.Execute($"DELETE FROM ration WHERE account = {player.Id} AND what LIKE 'article%'");
            return world.Database.Execute($"UPDATE feature SET steps = 1 WHERE name = 'news'");
        });
        await server.Restart();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{Announcement.LEVEL_WITH_LETTERS}}}""");
        // The same two events begin again, so that their articles can be among those compared with
        // the five from before.
        foreach (var kind in (string[])[GameEventKinds.ROLLING_PARTY, GameEventKinds.ALL_IN_OR_FOLD]) await Begin(kind, 3 * 86_400);
        Assert.Superset(shown, await Read());
        // Begins both kinds once more with a length of zero seconds, because events of three days
        // could otherwise reach into other tests on the shared server.
        foreach (var kind in (string[])[GameEventKinds.ROLLING_PARTY, GameEventKinds.ALL_IN_OR_FOLD]) await Begin(kind, 0);

        Task Begin(string kind, int seconds) => server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":{{seconds}}}""");
        async Task<HashSet<string>> Read() => [.. (await player.Ask(new GetAnnouncements())).Announcements.Select(static news => news.Headline)];
    }
}
