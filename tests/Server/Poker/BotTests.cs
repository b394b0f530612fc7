using Quillfern.Cards;
using Quillfern.Server.Cups;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Villagers;
using Quillfern.Shared.Evenings;
using Evening = Quillfern.Shared.Evenings.Evening;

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
        var view = new BotView(
            Card.ParseAll(cards), Card.ParseAll(table), turn, [new(PutIn: 5000, HasActed: true, Chips: 5000, new(Share: 0.3, Picks: 2))])
        { PutIn = 1000 };
        foreach (var temperament in Temperament.All)
        {
            var bot = new Bot(temperament, new(1));
            var count = Enumerable.Range(0, 50).Count(_ => bot.Decide(view).Action == HandAction.Fold);
            Assert.True(folds ? count > 40 : count == 0, $"The {temperament.Name} one folded {count} times out of 50.");
        }
    }

    [Theory]
    [InlineData("7c 2d", "")]
    [InlineData("7c 2d", "Ah Kh 9s")]
    [InlineData("7c 6d", "Ah Kh 9s 5d 2s")]
    public void Nobody_folds_their_last_few_chips_when_most_of_them_are_in_the_pot(string cards, string table)
    {
        TurnStarted turn = new(0, CostCall: 1500, MinRaise: 1500, MaxRaise: 1500, RaiseSteps: 100, ChipAmount: 1500, BetAmount: 0, PotAmount: 11_500);
        var view = new BotView(
            Card.ParseAll(cards), Card.ParseAll(table), turn, [new(PutIn: 6500, HasActed: true, Chips: 3500, new(Share: 0.1, Picks: 3))])
        { PutIn = 5000 };
        Assert.All(Temperament.All, temperament =>
            Assert.All(Enumerable.Range(0, 50), seed => Assert.NotEqual(HandAction.Fold, new Bot(temperament, new(seed)).Decide(view).Action)));
    }

    /// <summary>The table refuses a call, and the villager would fold instead.</summary>
    [Fact]
    public void Bots_with_aces_always_go_all_in_where_nothing_else_is_allowed()
    {
        TurnStarted turn = new(0, CostCall: 4000, MinRaise: 40_000, MaxRaise: 40_000, RaiseSteps: 400, ChipAmount: 40_000, BetAmount: 0, PotAmount: 4600);
        Rival[] rivals = [new(PutIn: 4000, HasActed: true, Chips: 0, Guess.Anything), new(PutIn: 400, HasActed: false, Chips: 40_000, Guess.Anything)];
        var view = new BotView(Card.ParseAll("Ah As"), [], turn, rivals) { Rules = new(IsAllInOrFold: true) };
        Assert.All(Temperament.All, temperament =>
            Assert.All(Enumerable.Range(0, 50), seed => Assert.Equal((HandAction.Raise, 40_000), Move(new Bot(temperament, new(seed)).Decide(view)))));

        static (HandAction, long) Move(BotMove move) => (move.Action, move.Value);
    }

    [Fact]
    public void A_blind_that_is_all_in_is_called_with_any_cards()
    {
        TurnStarted turn = new(0, CostCall: 840, MinRaise: 840, MaxRaise: 840, RaiseSteps: 2000, ChipAmount: 4660, BetAmount: 1000, PotAmount: 2840);
        var view = new BotView(Card.ParseAll("7c 2d"), [], turn, [new(PutIn: 1840, HasActed: false, Chips: 0, Guess.Anything)])
        { PutIn = 1000, Prizes = [100, 50] };
        Assert.All(Temperament.All, temperament => Assert.NotEqual(HandAction.Fold, new Bot(temperament, new(1)).Decide(view).Action));
    }

    [Theory]
    [InlineData(20)]
    [InlineData(100)]
    public void A_player_who_goes_all_in_every_hand_loses_at_every_table(int depth)
    {
        var place = new Place(Villagers: 3, BigBlind: 100, depth) { Stay = 3 };
        var evenings = Play(40, seed => new Evening(seed, Guests.Shover, place).Play(150));
        Assert.InRange(evenings[^1].WinRate, -10_000, -100);
        Assert.All(evenings[..^1], static villager => Assert.Equal(0, villager.CheapFolds));
    }

    [Theory]
    [InlineData(new long[] { 10 }, 0.5)]
    // The player who has folded has hardly any chips left. So the bot is nearly sure of the second prize if it folds, too.
    [InlineData(new long[] { 6, 4 }, 0.75)]
    public void Bots_call_more_carefully_when_a_prize_is_near(long[] prizes, double least)
    {
        TurnStarted turn = new(0, CostCall: 1000, MinRaise: 1000, MaxRaise: 1000, RaiseSteps: 10, ChipAmount: 1000, BetAmount: 0, PotAmount: 1000);
        var view = new BotView([], [], turn, [new(PutIn: 1000, HasActed: true, Chips: 0, Guess.Anything)]) { Prizes = prizes, Folded = [10] };
        Assert.InRange(view.Need(), least, least + 0.2);
    }

    /// <c>bench/Bots</c> plays thousands of cups.
    [Fact]
    public void Beginners_win_some_of_the_cheapest_cups_and_hardly_any_of_the_dearest()
    {
        int Won(SitNGoKind kind) => Enumerable.Range(0, 200).AsParallel()
            .Count(seed => Cup.Play(kind, kind.Fee, Guests.Beginner, new(), new(new() { Seed = seed })).Winner.Seat == kind.SeatCount - 1);

        Assert.InRange(Won(SitNGoKind.All[0]), 20, 60);
        Assert.InRange(Won(SitNGoKind.All[^1]), 0, 8);
    }

    [Fact]
    public void How_long_somebody_thinks_says_nothing_about_their_cards()
    {
        TurnStarted turn = new(0, CostCall: 9000, MinRaise: 9000, MaxRaise: 9000, RaiseSteps: 100, ChipAmount: 9000, BetAmount: 0, PotAmount: 9150);
        TimeSpan[] Delays(string cards) =>
        [
            .. from temperament in Temperament.All
               from seed in Enumerable.Range(0, 20)
               select new Bot(temperament, new(seed))
                   .Decide(new(Card.ParseAll(cards), [], turn, [new(PutIn: 9000, HasActed: true, Chips: 0, Guess.Anything)])).Delay,
        ];
        Assert.Equal(Delays("7c 2d"), Delays("Ah As"));
    }

    /// <summary><c>bench/Bots</c> prints the same figures for many more hands.</summary>
    [Fact]
    public void Bots_play_by_their_temperament_and_beat_players_who_call_everything()
    {
        var place = new Place(Villagers: 5, BigBlind: 100, Depth: 100)
        { Hosts = [.. Temperament.All.Select(static temperament => Villager.All.First(villager => villager.Temperament == temperament))] };
        var habits = Play(16, seed => new Evening(seed, Guests.Caller, place).Play(90));

        Habits Of(Temperament temperament) => habits[Temperament.All.ToList().IndexOf(temperament)];
        Assert.True(Of(Temperament.Careful).FlopShare + 0.1 < Of(Temperament.Curious).FlopShare);
        Assert.True(Of(Temperament.Curious).RaiseShare + 0.05 < Of(Temperament.Bold).RaiseShare);
        Assert.All(habits[..^1], static bot => Assert.InRange(bot.FlopShare, 0.15, 0.7));
        Assert.All(habits[..^1], static bot => Assert.InRange(bot.FoldShare, 0.25, 0.75));
        Assert.All(habits[..^1], static bot => Assert.InRange(bot.AllInShare, 0, 0.03));
        Assert.True(habits[^1].WinRate < -100);
    }

    [Fact]
    public void The_same_seed_gives_the_same_game()
    {
        string Play(int seed)
        {
            var evening = new Evening(seed, Guests.Caller, new(Villagers: 5, BigBlind: 100, Depth: 100)).Play(12);
            return string.Join(' ', evening.Habits.Where(static habits => habits.Hands > 0).Select(static habits => habits.WinRate));
        }

        Assert.Equal(Play(5), Play(5));
        Assert.NotEqual(Play(5), Play(6));
    }

    private static Habits[] Play(int evenings, Func<int, Evening> play) => Evening.Sum(Enumerable.Range(0, evenings).AsParallel().Select(play).ToArray());
}
