using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Profiles;

/// <summary>How a player has fared at the tables so far.</summary>
public sealed class UserStatistics : HttpRecord
{
    public int TotalHandsPlayed;

    /// <summary>As the wire names hands; empty before the first.</summary>
    public string BestHand = "";

    /// <summary>Its five cards, as in "Kh Kd Kc 7s 7h"; empty where nobody knows them any more.</summary>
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
        TotalPlayersBusted = keys.Int("bustPlayer", TotalPlayersBusted);
    }
}
