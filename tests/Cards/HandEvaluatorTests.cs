namespace Quillfern.Cards.Tests;

public class HandEvaluatorTests
{
    [Theory]
    [InlineData("As Ad", HandCategory.Pair, "Ad As")]
    [InlineData("Ah Kc 7d 5s 2h 3c 4c", HandCategory.Straight, "5s 4c 3c 2h Ah")]
    [InlineData("As 2s 3s 4s 5s 6h Ac", HandCategory.StraightFlush, "5s 4s 3s 2s As")]
    [InlineData("Th Jh Qh Kh Ah 9h 2c", HandCategory.RoyalFlush, "Ah Kh Qh Jh Th")]
    [InlineData("Kc Kd Ks Qh Qd Qc 2c", HandCategory.FullHouse, "Kc Kd Ks Qc Qd")]
    [InlineData("As Ad Kc Kh Qd Qs 7c", HandCategory.TwoPairs, "Ad As Kc Kh Qd")]
    [InlineData("As Qs 9s 7s 4s 3s Ah", HandCategory.Flush, "As Qs 9s 7s 4s")]
    [InlineData("5c 5d 5h 5s Kc Kd Ac", HandCategory.FourOfAKind, "5c 5d 5h 5s Ac")]
    [InlineData("9c 9d 9h 2s Kc Qd 7c", HandCategory.ThreeOfAKind, "9c 9d 9h Kc Qd")]
    [InlineData("2c 2d 9h 4s Kc Qd 7c", HandCategory.Pair, "2c 2d Kc Qd 9h")]
    [InlineData("Ac Kd 7h 5s 2c", HandCategory.HighCard, "Ac Kd 7h 5s 2c")]
    public void The_best_cards_are_named_and_ordered(string cards, HandCategory category, string best)
    {
        var set = CardSet.Of(Card.ParseAll(cards));
        var five = new Card[5];
        var count = HandEvaluator.BestFive(set, five);
        Assert.Equal((category, best), (HandEvaluator.Evaluate(set).Category, string.Join(' ', five.Take(count))));
    }

    /// <summary>All hands of seven cards are counted by <c>bench/Evaluator</c>.</summary>
    [Fact]
    public void Every_hand_of_five_cards_is_counted()
    {
        CardSet[] deck = [.. AllCards.Select(card => CardSet.Of(card))];
        var counts = new int[10];
        for (var a = 0; a < 48; a++)
            for (var b = a + 1; b < 49; b++)
                for (var c = b + 1; c < 50; c++)
                    for (var d = c + 1; d < 51; d++)
                        for (var e = d + 1; e < 52; e++)
                            counts[(int)HandEvaluator.Evaluate(deck[a] | deck[b] | deck[c] | deck[d] | deck[e]).Category]++;
        Assert.Equal([1_302_540, 1_098_240, 123_552, 54_912, 10_200, 5_108, 3_744, 624, 36, 4], counts);
    }

    [Theory]
    [InlineData("Ac Ad Kh 7s 5c", "Ah As Kd 7c 4c")]
    [InlineData("Kc Kd 2h 2s 3c", "Qc Qd Jh Js Ac")]
    [InlineData("6c 5d 4h 3s 2c", "5c 4d 3h 2s Ac")]
    [InlineData("3c 3d 3h 2s 2c", "2h 2d 2c As Ac")]
    [InlineData("Ah 9h 7h 4h 3h", "Ad 9d 7d 4d 2d")]
    public void The_first_hand_ranks_higher(string higher, string lower) =>
        Assert.True(HandEvaluator.Evaluate(CardSet.Of(Card.ParseAll(higher))) > HandEvaluator.Evaluate(CardSet.Of(Card.ParseAll(lower))));

    [Fact]
    public void A_deck_holds_every_card_once_and_gives_the_stacked_ones_first()
    {
        var top = Card.ParseAll("7c 8s Kd");
        var deck = new Deck(null, top);
        Card[] drawn = [.. Enumerable.Range(0, 52).Select(_ => deck.Draw())];
        Assert.Equal(top, drawn[..3]);
        Assert.Equal(AllCards.ToHashSet(), drawn.ToHashSet());
    }

    private static IEnumerable<Card> AllCards => from suit in Enum.GetValues<Suit>() from value in Enumerable.Range(0, 13) select new Card(suit, value);
}
