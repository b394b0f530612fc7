using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Tests.Lobby;

public sealed class BuyInTests
{
    [Theory]
    [InlineData(1_000, 19_000, 4, 1_000, 19_000)]
    [InlineData(1_000, 19_000, 3, 1_000, 9_500)]
    [InlineData(1_000, 19_000, 3, 1_000, 19_000, TournamentType.Blackjack)]
    [InlineData(2_000, 40_000, 12, 2_000, 40_000)]
    [InlineData(1_000, 5_000, 12, 1_000, 5_000)]
    [InlineData(100, 105, 12, 100, 105)]
    [InlineData(100, 150, 1, 100, 100)]
    public void The_buy_in_can_be_chosen_from_the_smallest_to_the_largest(
        long least, long most, int level, long first, long last, TournamentType type = TournamentType.CashGame)
    {
        var range = BuyInRange.Of(Table(least, most, type: type), level);
        var all = Enumerable.Range(0, range.Last + 1).Select(range.At).ToArray();
        Assert.Equal((first, last), (all[0], all[^1]));
        Assert.Equal(all.Distinct().Order(), all);
        Assert.InRange(all.Length, 1, 20);
        for (var chips = 0L; chips <= most + 1; chips += Math.Max(1, most / 97))
            Assert.Equal(all.LastOrDefault(buyIn => buyIn <= chips), range.Within(chips));
    }

    [Theory]
    [InlineData(100, 1_000, 50)]
    [InlineData(2_000, 40_000, 2_000)]
    [InlineData(100, 5_000, 100)]
    [InlineData(100, 150, 50)]
    public void Blackjack_tables_offer_round_buy_ins(long least, long most, long step) =>
        Assert.Equal(step, BuyInRange.Of(Table(least, most, type: TournamentType.Blackjack), 12).Step);

    [Theory]
    [InlineData(9, 30_000, 1_000)]
    [InlineData(12, 30_000, 19_000)]
    [InlineData(12, 10_000, 9_000)]
    [InlineData(12, 500, 1_000)]
    public void The_suggested_buy_in_leaves_chips_for_later(int level, long chips, long offered)
    {
        var range = BuyInRange.Of(Table(1_000, 19_000), level);
        Assert.Equal(offered, range.At(range.PlaceFor(chips, level)));
    }

    [Theory]
    [InlineData(50, 0, 1)]
    [InlineData(1_000, 0, 1)]
    [InlineData(1_001, 1, 2)]
    [InlineData(100_000, 1, 2)]
    [InlineData(200_000, 1, 2)]
    public void Suggested_further_tables_have_similar_buy_ins(long buyIn, params int[] suggested)
    {
        Tournament[] tables = [Table(100, 1_000), Table(1_000, 10_000), Table(10_000, 100_000)];
        Assert.Equal(suggested.Select(i => tables[i]), MultiTableSuggestions.GetMultiTableCashGameRecommendedTournaments(tables, buyIn));
        Assert.Equal([tables[2]], MultiTableSuggestions.GetMultiTableCashGameRecommendedTournaments([tables[2]], buyIn));
    }

    [Theory]
    [InlineData(500, 0, 1)]
    [InlineData(5_000, 1, 2)]
    [InlineData(9_999, 1, 2)]
    [InlineData(10_000, 1, 2)]
    [InlineData(1_000_000, 1, 2)]
    public void Suggested_further_cups_cost_about_as_much_as_the_open_table(long buyIn, params int[] suggested)
    {
        MultiTableTournament[] seats = [.. ((long[])[1_000, 5_000, 10_000]).Select(static buyIn => new MultiTableTournament(Table(buyIn, buyIn)))];
        Assert.Equal(suggested.Select(i => seats[i]), MultiTableSuggestions.Around(seats, buyIn));
        Assert.Equal(seats[..1], MultiTableSuggestions.Around(seats[..1], buyIn));
    }

    [Theory]
    [InlineData(500, 0, 1)]
    [InlineData(20_000, 0, 2)]
    [InlineData(900_000, 2, 3)]
    public void One_suggested_further_wheel_is_the_special_one(long buyIn, params int[] suggested)
    {
        MultiTableTournament[] seats =
            [.. ((long[])[2_000, 5_000, 10_000, 50_000]).Select(static buyIn => new MultiTableTournament(Table(buyIn, buyIn, isSpecial: buyIn is 5_000 or 10_000)))];
        Assert.Equal(suggested.Select(i => seats[i]), MultiTableSuggestions.Wheels(seats, buyIn));
    }

    [Fact]
    public void A_temporary_cup_replaces_others_with_the_same_buy_in_unless_the_player_is_at_one_of_them()
    {
        Tournament cheap = Table(100, 100, "cheap"), usual = Table(500, 500, "usual"), rare = Table(500, 500, "rare", isLimited: true);
        Assert.Equal([cheap, rare], MultiTableSuggestions.WithoutDoubles([cheap, usual, rare], cheap));
        Assert.Equal([cheap, usual], MultiTableSuggestions.WithoutDoubles([cheap, usual, rare], usual));
    }

    private static Tournament Table(
        long least, long most, string uid = "", bool isLimited = false, TournamentType type = TournamentType.CashGame, bool isSpecial = false) => new()
        {
            Visuals = new TournamentVisuals { TournamentSpecial = isSpecial },
            Uid = uid,
            SaloonId = 1,
            Type = type,
            LimitedTime = isLimited,
            Template = new TournamentTemplate { MinBuyInValue = least, MaxBuyInValue = most },
        };
}
