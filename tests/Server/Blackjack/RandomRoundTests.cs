using Quillfern.Server.Tests.Blackjack.RandomRounds;

namespace Quillfern.Server.Tests.Blackjack;

public class RandomRoundTests
{
    [Fact]
    public void Whatever_the_players_do_every_hand_gets_what_is_due() => Parallel.For(0, 20_000, RandomRound.PlayWildly);

    /// <c>bench/Blackjack</c> plays ten million rounds.
    [Fact]
    public void A_player_who_plays_well_loses_next_to_nothing() =>
        Assert.InRange(ParallelEnumerable.Range(0, 40).Sum(static seed => RandomRound.PlayWell(seed, 10_000)) / 400_000.0, -0.3, 0.85);
}
