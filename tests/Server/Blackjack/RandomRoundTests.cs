using Quillfern.Shared.RandomHands;

namespace Quillfern.Server.Tests.Blackjack;

public class RandomRoundTests
{
    [Fact]
    public void Every_blackjack_hand_is_paid_correctly_whatever_the_players_do() => Parallel.For(0, 20_000, RandomRound.PlayWildly);

    /// <c>bench/Blackjack</c> plays ten million rounds.
    [Fact]
    public void A_player_who_plays_well_loses_next_to_nothing() =>
        Assert.InRange(ParallelEnumerable.Range(0, 40).Sum(static seed => RandomRound.PlayWell(seed, 10_000)) / 400_000.0, -0.3, 0.85);
}
