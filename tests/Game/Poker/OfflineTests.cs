using Quillfern.Cards;
using Quillfern.Game.Poker.Offline;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;

namespace Quillfern.Game.Tests.Poker;

/// <summary>Tests the calculator that works without a server. It shares no code with the tables, so that each can check the other.</summary>
public sealed class OfflineTests
{
    [Theory]
    [InlineData("Ac Ad", "", "handranks_pair", "14 14", "")]
    [InlineData("Ah 2c", "3d 4s 5h", "handranks_straight", "5 4 3 2 14", "")]
    [InlineData("As 2s", "3s 4s 5s Kd 6h", "handranks_straightflush", "5 4 3 2 14", "")]
    [InlineData("Th Jh", "Qh Kh Ah Ac Ad", "handranks_royalflush", "14 13 12 11 10", "")]
    [InlineData("Kc Kd", "Ks Qc Qd Qh 2s", "handranks_fullhouse", "13 13 13 12 12", "")]
    [InlineData("Ac Kd", "As Kc Qd Qh 7s", "handranks_twopair", "14 14 13 13", "12")]
    [InlineData("Ac 2d", "Ks 7c 5d", "handranks_highcard", "14", "13 7 5 2")]
    [InlineData("As 4s", "Qs 9s 7s 3s Ad", "handranks_flush", "14 12 9 7 4", "")]
    public void Names_the_best_hand_and_its_cards(string own, string table, string name, string made, string kickers)
    {
        var hand = PokerHandData.GetHandValue(Cards(table), Cards(own));
        Assert.Equal((name, made, kickers), (ChanceCalculatorProxy.GetBestHand(Shown(own), Shown(table)), Values(hand.CardsForResult), Values(hand.SideCards)));

        static string Values(IEnumerable<CardInfo> cards) => string.Join(' ', cards.Select(static card => card.Value));
    }

    [Fact]
    public void Finds_the_same_winners_as_the_table()
    {
        var random = new Random(7);
        for (var deal = 0; deal < 100_000; deal++)
        {
            var players = 2 + deal % 5;
            var hand = new PokerHand(new(0, [.. Enumerable.Repeat((long?)100, players)], 50, 100, new(random)));
            hand.Start();
            while (hand.Turn is { } turn) hand.Act(turn.Seat, HandAction.Call, 0);
            var paid = Array.Empty<int>();
            while (hand.IsRunningOut)
                paid = hand.Continue().OfType<Divided>().SelectMany(static end => end.Winners).Select(static winner => winner.Seat).Order().ToArray();

            PokerPlayerInfo[] seats = [.. hand.Players.Select(static player => new PokerPlayerInfo { SeatIndex = player.Seat })];
            foreach (var (player, dealt) in seats.Zip(hand.Players)) player.HandCards.AddRange(dealt.Cards.Select(Convert));
            var found = PokerHandData.GetWinners(seats, [.. hand.TableCards.Select(Convert)]).Select(static winner => winner.PlayerInfo!.SeatIndex).Order();
            Assert.True(found.SequenceEqual(paid),
                $"{string.Join(' ', hand.TableCards)}: {string.Join(", ", hand.Players.Select(static player => string.Join(' ', player.Cards)))}");
        }
    }

    /// <summary>
    /// Players estimate a chance by counting the cards that help. This counts a card twice if it completes two draws, so lessons show the
    /// exact chance.
    /// </summary>
    [Theory]
    [InlineData("As Js", "Qs 7s 4h", HandValue.FLUSH, 38.3, 35.0)]
    [InlineData("Jd Ts", "9h 8c 2d", HandValue.STRAIGHT, 37.0, 31.5)]
    [InlineData("As Js", "Qs 7s 4h 2d", HandValue.FLUSH, 19.6, 19.6)]
    public void Tells_how_likely_a_hand_is(string own, string table, HandValue hand, double byOuts, double truly)
    {
        var cards = Cards($"{own} {table}");
        var chances = ChanceCalculator.Instance.GetChances(cards, 7 - cards.Length);
        Assert.Equal(byOuts, chances[hand]!.Total, 0.05);
        Assert.Equal(truly, 100 * HandChances.ToMake((HandCategory)hand, CardSet.Of(Card.ParseAll($"{own} {table}"))), 0.05);
    }

    [Fact]
    public void Rates_better_cards_higher()
    {
        string[] flop = ["Kh 9c 4d", "2c 7d", "Qs Jh", "Ks 8d", "Kc Kd"];
        int[] weighed = [.. flop[1..].Select(own => ChanceCalculatorProxy.GetBestHandPercentage(Shown(own), Shown(flop[0]), 4, States.FLOP))];
        Assert.Equal(weighed.Order(), weighed);
        Assert.True(weighed[^1] > weighed[0] + 2, string.Join(' ', weighed));
    }

    /// <summary>
    /// In <c>bets</c>, a star means all in and a minus folded. <c>pots</c> lists the chips of each pot, and the seats that can win it.
    /// </summary>
    [Theory]
    [InlineData("100* 300* 500", "300:012 400:12 200:2")]
    [InlineData("100* 300* 500-", "300:01 600:1")]
    [InlineData("100 100- 100", "300:02")]
    public void Lays_out_the_pots(string bets, string pots)
    {
        var game = new PokerGameData();
        game.Players.AddRange(bets.Split(' ').Select(static (bet, seat) => new PokerPlayerInfo
        {
            SeatIndex = seat,
            TotalBet = long.Parse(bet.TrimEnd('*', '-')),
            AllIn = bet.EndsWith('*'),
            Folded = bet.EndsWith('-'),
        }));
        game.AddToPot();
        Assert.Equal(pots, string.Join(' ',
            game.CurrentChipsPerPot.Select(static pot => $"{pot.PotAmount}:{string.Concat(pot.EligiblePlayers.Select(static player => player.SeatIndex))}")));
    }

    private static CardInfo Convert(Card card) => new(card.Value + 2, (int)card.Suit);

    private static CardInfo[] Cards(string cards) => [.. Card.ParseAll(cards).Select(Convert)];

    private static IEnumerable<PokerCardData> Shown(string cards) =>
        Card.ParseAll(cards).Select(static card => new PokerCardData(card));
}
