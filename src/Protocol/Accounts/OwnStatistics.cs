using Quillfern.Protocol.Http;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Protocol.Accounts;

/// <summary>All that the server counts of the player's results at the tables. Other players only see a part of it.</summary>
public sealed class OwnStatistics : UserStatistics
{
    /// <summary>The chips that the player has won in hands, without those that they had bet themselves.</summary>
    public long TotalChipsWon;
    public int TotalHandsWonWithFullHouse;
    public int TotalHandsWonWithFlush;
    public int TotalHandsWonWithStraight;
    public int TotalHandsWonWithTwoPairs;

    /// <summary>Hands that the player has won with a seven and a two.</summary>
    public int TotalHandsWonWith72;
    public int TotalTimesOnFire;
    public int TotalSpinAndPlayWon;
    public int TotalTimesRebought;
    public int TotalTimesGottenRoyalFlush;
    public int TotalTimesFoldedWithAA;

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        TotalChipsWon = keys.Long("winChips", TotalChipsWon);
        TotalHandsWonWithFullHouse = keys.Int("winWithFullhouse", TotalHandsWonWithFullHouse);
        TotalHandsWonWithFlush = keys.Int("winWithFlush", TotalHandsWonWithFlush);
        TotalHandsWonWithStraight = keys.Int("winWithStraight", TotalHandsWonWithStraight);
        TotalHandsWonWithTwoPairs = keys.Int("winWithTwopairs", TotalHandsWonWithTwoPairs);
        TotalHandsWonWith72 = keys.Int("winWith72", TotalHandsWonWith72);
        TotalTimesOnFire = keys.Int("onFire", TotalTimesOnFire);
        TotalSitAndGoWon = keys.Int("sitngowon", TotalSitAndGoWon);
        TotalSpinAndPlayWon = keys.Int("spinandplaywon", TotalSpinAndPlayWon);
        TotalTimesRebought = keys.Int("rebuy", TotalTimesRebought);
        TotalTimesGottenRoyalFlush = keys.Int("getRoyalFlush", TotalTimesGottenRoyalFlush);
        TotalTimesFoldedWithAA = keys.Int("foldwithaa", TotalTimesFoldedWithAA);
    }
}

/// <summary>What the server counts of a player outside the tables.</summary>
public sealed class GameStatistics : HttpRecord
{
    public int LoginCount;

    /// <summary>How many chests of missions, rings and tickets of cups, and full stamp cards the player has claimed.</summary>
    public int AchievementsCompleted;

    protected override void Fields(JsonKeys keys) =>
        (LoginCount, AchievementsCompleted) = (keys.Int("loginCount", LoginCount), keys.Int("achievementsCompleted", AchievementsCompleted));
}
