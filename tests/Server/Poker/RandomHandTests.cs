using Quillfern.Server.Tests.Poker.RandomHands;

namespace Quillfern.Server.Tests.Poker;

public class RandomHandTests
{
    /// <summary><c>bench/Hands</c> plays many more.</summary>
    [Fact]
    public void KeepEveryChipAndPayWhoWins() => Parallel.For(0, 3000, seed => RandomHand.Play(seed));
}
