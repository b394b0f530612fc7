using Quillfern.Protocol.Http;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Promotions;

public sealed class PromotionsTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_deals_own_time_begins_at_first_sight_and_goes_on_over_log_ins()
    {
        using var player = await server.NewGuest();
        await server.Switch("""
            {"switch":"promotion","promotions":[
             {"messageId":1,"endTime":9999999999,"duration":600},{"messageId":2,"endTime":9999999999,"duration":600,"panelType":"LIMITED_AMOUNT"},
             {"messageId":3,"endTime":1,"duration":600}]}
            """);
        Assert.Equal([(1, 0), (2, 0)], (await Told(player)).Select(static promotion => (promotion.MessageId, promotion.Cooldown)));
        foreach (var id in (int[])[1, 2, 3]) await See(player, id);
        var seen = (await Told(player)).Select(static promotion => promotion.Cooldown).ToArray();
        Assert.True(seen[0] > 0 && seen[1] == 0);

        await server.Switch("""{"switch":"clock","forwardSeconds":500}""");
        await See(player, 1);
        Assert.Equal(seen, (await Told(player)).Select(static promotion => promotion.Cooldown));
        await server.Switch("""{"switch":"clock","forwardSeconds":102}""");
        Assert.Equal(2, Assert.Single(await Told(player)).MessageId);
        using var other = await server.NewGuest();
        Assert.Equal(2, (await Told(other)).Count);
        await server.Switch("""{"switch":"promotion"}""");
    }

    [Fact]
    public async Task Each_player_is_told_once_that_the_vault_pays_more_but_not_beside_a_poster_or_if_it_is_full()
    {
        using var player = await server.NewGuest();
        using var saver = await server.NewGuest();
        foreach (var guest in (HttpPlayer[])[player, saver])
            await server.Switch($$"""{"switch":"account","userId":{{guest.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"vault","userId":{{saver.Id}},"value":10000}""");
        await server.Switch("""{"switch":"plan","kind":"piggyBankMultiplierEvent"}""");
        await server.ForwardTo(DayOfWeek.Wednesday);
        Assert.DoesNotContain(await Told(player), IsMessage);
        // The poster of the first coupon comes before the message.
        Assert.Contains((await player.Ask(new GetAnnouncements())).Announcements, static news => news.HasPriority);
        await server.ForwardTo(DayOfWeek.Saturday);
        using var newcomer = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{newcomer.Id}},"chips":50000,"level":5}""");
        // A game that is open at midnight asks by itself, before it logs in again and shows the message.
        Assert.DoesNotContain(await Told(player), IsMessage);
        await server.Switch("""{"switch":"clock","forwardSeconds":121}""");
        foreach (var guest in (HttpPlayer[])[player, saver]) await guest.LogIn();
        // The game may ask more than once before it shows the message.
        for (var i = 0; i < 2; i++) Assert.Single(await Told(player), IsMessage);
        Assert.DoesNotContain(await Told(saver), IsMessage);
        await server.Switch("""{"switch":"clock","forwardSeconds":121}""");
        Assert.DoesNotContain(await Told(player), IsMessage);
        // On their second day, players find the poster of the first coupon.
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        await newcomer.LogIn();
        Assert.DoesNotContain(await Told(newcomer), IsMessage);

        static bool IsMessage(PromotionMessageData promotion) => promotion.PanelType == PanelType.MESSAGE_PROMO;
    }

    [Fact]
    public async Task The_message_that_a_player_reads_at_midnight_does_not_come_again_in_the_new_day()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch("""{"switch":"plan","kind":"piggyBankMultiplierEvent"}""");
        await server.ForwardTo(DayOfWeek.Saturday);
        // From noon to half a minute before midnight.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{12 * 3600 - 30}}}""");
        List<int> told = [];
        for (var day = 0; day < 2; day++)
        {
            await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"BankMessage"}""");
            await player.LogIn();
            told.Add((await Told(player)).Count(static promotion => promotion.PanelType == PanelType.MESSAGE_PROMO));
            await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        }
        Assert.Equal([1, 0], told);
    }

    /// <summary>Returns the promotions that have begun.</summary>
    private async Task<IReadOnlyList<PromotionMessageData>> Told(HttpPlayer player) =>
        [.. HttpRecord.Read<CurrentPromotions>(await player.Ask(new GetCurrentPromotions().Path)).Promotions
            .Where(promotion => promotion.StartTime <= server.Now.ToUnixTimeSeconds())];

    private static Task See(HttpPlayer player, int id) => player.Ask(new MarkSeen().Path, new() { ["promoId"] = id });
}
