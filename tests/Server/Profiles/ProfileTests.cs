using System.Text.Json;
using Quillfern.Cards;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Profiles;

public class ProfileTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Other_players_see_the_newest_statistics_in_a_profile()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (one, other) = (table.Players[0].Player, table.Players[1].Player);
        await table.PlayHand();
        var seen = await ProfileOf(other, one.Id);
        Assert.Equal((1, one.Id), (seen.Member("pokerStatistics").Int("totalHandsPlayed"), seen.Member("user").Int("userId")));
        Assert.Equal($"{await ProfileOf(one, one.Id)}", $"{seen}");
        Assert.False(seen.Member("user").Has("gold"));
    }

    /// <summary>Some best hands are from before the server stored their cards.</summary>
    [Theory]
    [InlineData("", "Kd Kh 4c 4d 9s", "twopairs", "Kd Kh 4c 4d 9s")]
    [InlineData("Kd Kh 4c 4d 9s", "7s 7d 2c 5d 9s", "twopairs", "Kd Kh 4c 4d 9s")]
    [InlineData("Kd Kh 4c 4d 9s", "Ad Ah 4c 4d 9s", "twopairs", "Ad Ah 4c 4d 9s")]
    [InlineData("Kd Kh 4c 4d 9s", "6h 5h 4h 3h 2h", "straightflush", "6h 5h 4h 3h 2h")]
    [InlineData("", "7s 7d 2c 5d 9s", "twopairs", "")]
    public async Task The_best_hand_is_shown_with_the_cards_that_were_held(string first, string second, string kind, string cards)
    {
        using var guest = await server.NewGuest();
        await server.Ask(game =>
        {
            var statistics = new Statistics(game.Database);
            statistics.Raise(guest.Id, "bestHand", (long)HandCategory.TwoPairs);
            if (first.Length > 0) statistics.RaiseBestHand(guest.Id, Card.ParseAll(first));
            statistics.RaiseBestHand(guest.Id, Card.ParseAll(second));
            return true;
        });
        var told = (await ProfileOf(guest, guest.Id)).Member("pokerStatistics");
        Assert.Equal((kind, cards), (told.Text("bestHand"), told.Text("bestHandCards")));
    }

    [Fact]
    public async Task Two_cards_shown_before_the_flop_are_no_best_hand()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (actor, other) = await table.NextTurn();
        await actor.Act(PokerPlayer.Action.FOLD);
        await other.Wait(TableCommands.ON_SHOW_OR_HIDE_CARDS);
        await other.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest { Show = true });
        await other.Wait(TableCommands.ON_DEVIDE_WINNINGS);
        var numbers = (await ProfileOf(other.Player, other.Player.Id)).Member("pokerStatistics");
        Assert.Equal((1, ""), (numbers.Int("winHand"), numbers.Text("bestHand")));
    }

    [Fact]
    public async Task Villagers_have_a_past_that_stays_and_grows()
    {
        using var guest = await server.NewGuest();
        var villager = Villager.All[7];
        var before = await ProfileOf(guest, villager.Id);
        Assert.Equal((villager.Name, villager.Avatar), (before.Member("user").Text("nickname"), before.Member("user").Member("looks").Int("avatarId")));
        Assert.InRange(before.Member("pokerStatistics").Long("winHand"), 1, before.Member("pokerStatistics").Long("totalHandsPlayed"));
        Assert.True(before.Member("user").Has("league"));
        await server.Switch("""{"switch":"clock","forwardSeconds":864000}""");
        var after = await ProfileOf(guest, villager.Id);
        Assert.True(after.Member("pokerStatistics").Long("totalHandsPlayed") > before.Member("pokerStatistics").Long("totalHandsPlayed"));
        Assert.Equal(before.Member("user").Long("createdAt"), after.Member("user").Long("createdAt"));
    }

    [Fact]
    public async Task A_villagers_profile_is_consistent()
    {
        using var guest = await server.NewGuest();
        var (boards, pieces) = (new HashSet<int>(), new HashSet<int>());
        foreach (var villager in Villager.All)
        {
            var told = await ProfileOf(guest, villager.Id);
            var (numbers, things) = (told.Member("pokerStatistics"), told.Objects("inventory").Select(HttpRecord.Read<OwnedItem>).ToArray());
            // Ten won cups bring a ring, and each finished board brings a piece.
            Assert.InRange(10 * things.Where(static thing => thing.ItemId >= ItemIds.RINGS)
                .Sum(static thing => thing.Amount), 0, numbers.Long("totalSitAndGoWon"));
            Assert.InRange(numbers.Long("totalSitAndGoWon"), 0, numbers.Long("totalHandsPlayed") / 30);
            var board = told.Member("user").Member("boardwalk").Int("boardwalkLevel");
            Assert.Equal(Math.Min(3, board - 1), things.Count(static thing => thing.ItemId < ItemIds.RINGS));
            Assert.True(told.Int("buddyCount") > 0);
            Assert.Equal(numbers.Text("bestHand"),
                WinningPlayerData.HAND_NAMES[(int)HandEvaluator.Evaluate(CardSet.Of(Card.ParseAll(numbers.Text("bestHandCards")))).Category]);
            boards.Add(board);
            pieces.Add(told.Member("user").Member("looks").Int("tokenId"));
        }
        Assert.True(boards.Count > 3);
        Assert.True(pieces.Count > 6);
    }

    [Fact]
    public async Task Everybody_has_the_flag_of_the_country_where_they_last_logged_in()
    {
        using var guest = await server.NewGuest();
        using var other = await server.NewGuest();
        Assert.False((await ProfileOf(other, guest.Id)).Member("user").Has("countryFlagUrl"));
        // Texts that are no country change nothing.
        foreach (var country in (string[])["se", "nl", "../x", ""])
            await guest.Ask(new LogIn { ProviderToken = guest.Secret, Provider = "microsoft_store", Country = country });
        Assert.Equal("art/flags/nl", (await ProfileOf(other, guest.Id)).Member("user").Text("countryFlagUrl"));
    }

    [Theory]
    [InlineData(999)]
    [InlineData(2_000_009_999)]
    public async Task An_unknown_player_has_no_profile(int player)
    {
        using var guest = await server.NewGuest();
        var answer = await guest.Ask("user/get-profile", new() { ["queriedUserId"] = player });
        Assert.Equal(("Error", 303), (answer.Text("cmd"), answer.Int("messageCode")));
    }

    private static async Task<JsonElement> ProfileOf(HttpPlayer asker, int player) =>
        (await asker.Ask("user/get-profile", new() { ["queriedUserId"] = player })).Member("profile");
}
