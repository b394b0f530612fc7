using Quillfern.Shared.RandomHands;

namespace Quillfern.Server.Tests.Poker;

public class RandomHandTests
{
    /// <c>bench/Hands</c> plays many more hands.
    [Fact]
    public void Random_hands_keep_every_chip_and_pay_who_wins() => Parallel.For(0, 3000, seed => RandomHand.Play(seed));
}
