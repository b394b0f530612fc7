using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Profiles;

/// <summary>A player's results at the tables so far, as all players see them.</summary>
public class UserStatistics : HttpRecord
{
    public int TotalHandsPlayed;

    /// <summary>The name of the player's best hand, such as "flush"; empty before the first one.</summary>
    public string BestHand = "";

    /// <summary>The five cards of the best hand, as in "Kh Kd Kc 7s 7h"; empty if they weren't stored.</summary>
    public string BestHandCards = "";
    public int TotalHandsWon;
    public long BiggestPotWon;
    public int TotalSitAndGoWon;
    public int TotalPlayersBusted;

    protected override void Fields(JsonKeys keys)
    {
        TotalHandsPlayed = keys.Int("totalHandsPlayed", TotalHandsPlayed);
        BestHand = keys.Text("bestHand", BestHand);
        BestHandCards = keys.Text("bestHandCards", BestHandCards);
        TotalHandsWon = keys.Int("winHand", TotalHandsWon);
        BiggestPotWon = keys.Long("biggestHandWon", BiggestPotWon);
        TotalSitAndGoWon = keys.Int("totalSitAndGoWon", TotalSitAndGoWon);
        TotalPlayersBusted = Math.Max(0, keys.Int("bustPlayer", TotalPlayersBusted));
    }
}
