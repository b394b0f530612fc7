namespace Quillfern.Game.Core.Player;

/// <summary>The player's poker statistics of all time.</summary>
public sealed record UserStatistics
{
    public long TotalChipsWon { get; init; }
    public long BiggestPotWon { get; init; }
    public int TotalHandsWon { get; init; }
    public int TotalHandsPlayed { get; init; }
    public string BestHand { get; init; } = "";
    public int TotalHandsWonWithFullHouse { get; init; }
    public int TotalHandsWonWithFlush { get; init; }
    public int TotalHandsWonWithStraight { get; init; }
    public int TotalHandsWonWithTwoPairs { get; init; }
    public int TotalHandWonWith72 { get; init; }
    public int TotalTimesOnFire { get; init; }
    public int TotalSitNGoWon { get; init; }
    public int TotalSpinAndPlayWon { get; init; }
    public int TotalPlayersBusted { get; init; }
    public int TotalTimesRebought { get; init; }
    public int TotalTimesGottenRoyalFlush { get; init; }
    public int TotalTimesFoldedWithAA { get; init; }
    public int AchievementsCompleted { get; init; }
}
