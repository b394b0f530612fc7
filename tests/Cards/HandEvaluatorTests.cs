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
    public void NamesAndOrdersTheBestCards(string cards, HandCategory category, string best)
    {
        var set = CardSet.Of(Card.ParseAll(cards));
        var five = new Card[5];
        var count = HandEvaluator.BestFive(set, five);
        Assert.Equal((category, best), (HandEvaluator.Evaluate(set).Category, string.Join(' ', five.Take(count))));
    }
}
