using Quillfern.Cards;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tests.Poker.Evenings;

namespace Quillfern.Server.Tests.Poker;

public class BotTests
{
    [Theory]
    [InlineData("Ah Kh", "Qh Jh Th 2c 2d", false)]
    [InlineData("Kc Kd", "Ks Kh 2c", false)]
    [InlineData("3c 2d", "Ah Kh Qh Jd 9s", true)]
    [InlineData("7c 2d", "", true)]
    public void Bots_fold_poor_hands_to_a_big_bet_and_never_the_best(string cards, string table, bool folds)
    {
        TurnStarted turn = new(0, CostCall: 4000, MinRaise: 8000, MaxRaise: 9000, RaiseSteps: 100, ChipAmount: 9000, BetAmount: 0, PotAmount: 6000);
        var view = new BotView(Card.ParseAll(cards), Card.ParseAll(table), turn, [new(PutIn: 5000, HasActed: true)]);
        foreach (var temperament in Temperament.All)
        {
            var bot = new Bot(temperament, new(1));
            var count = Enumerable.Range(0, 50).Count(_ => bot.Decide(view).Action == HandAction.Fold);
            Assert.True(folds ? count > 40 : count == 0, $"The {temperament.Name} one folded {count} times out of 50.");
        }
    }

    [Theory]
    [InlineData("7c 2d", 1, 2.5)]
    [InlineData("Ah As", 3.5, 6)]
    public void All_in_before_the_flop_is_thought_about_by_those_with_cards_for_it(string cards, double least, double most)
    {
        TurnStarted turn = new(0, CostCall: 9000, MinRaise: 9000, MaxRaise: 9000, RaiseSteps: 100, ChipAmount: 9000, BetAmount: 0, PotAmount: 9150);
        var view = new BotView(Card.ParseAll(cards), [], turn, [new(PutIn: 9000, HasActed: true)]);
        var bot = new Bot(Temperament.Steady, new(1));
        Assert.InRange(Enumerable.Range(0, 50).Average(_ => bot.Decide(view).Delay.TotalSeconds), least, most);
    }

    /// <summary><c>bench/Bots</c> prints the same figures for many more hands.</summary>
    [Fact]
    public void Bots_play_as_their_temperament_says_and_beat_who_calls_everything()
    {
        Evening[] evenings = [.. Enumerable.Range(0, 16).Select(seed => new Evening(seed, Guests.Caller))];
        Parallel.ForEach(evenings, evening => evening.Play(90));
        var habits = Evening.Sum(evenings);

        Habits Of(Temperament temperament) => habits[Temperament.All.ToList().IndexOf(temperament)];
        Assert.True(Of(Temperament.Careful).FlopShare + 0.1 < Of(Temperament.Curious).FlopShare);
        Assert.True(Of(Temperament.Curious).RaiseShare + 0.05 < Of(Temperament.Bold).RaiseShare);
        Assert.All(habits[..^1], bot => Assert.InRange(bot.FlopShare, 0.15, 0.7));
        Assert.All(habits[..^1], bot => Assert.InRange(bot.FoldShare, 0.25, 0.75));
        Assert.All(habits[..^1], bot => Assert.InRange(bot.AllInShare, 0, 0.03));
        Assert.True(habits[^1].WinRate < -100);
    }

    [Fact]
    public void The_same_seed_gives_the_same_game()
    {
        string Play(int seed)
        {
            var evening = new Evening(seed, Guests.Caller);
            evening.Play(12);
            return string.Join(' ', evening.Habits.Select(habits => habits.WinRate));
        }
        Assert.Equal(Play(5), Play(5));
        Assert.NotEqual(Play(5), Play(6));
    }
}
