using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Friends;

/// <summary>
/// Counts the hands that players have played with each villager since the server started. After enough hands, the villager may ask the
/// player to become friends, or invite them to a club.
/// </summary>
internal sealed class Acquaintances(Floor floor)
{
    private const int HANDS = 12;

    private readonly Dictionary<(int Player, Villager Villager), int> m_Hands = [];

    /// <summary>Raised with a player and a villager after every twelve hands that they have played together.</summary>
    public event Action<int, Villager>? Enjoyed;

    public void Count(PlayedHand hand)
    {
        var there = floor.Find(hand.Table)?.Seats.Taken.Where(static seat => seat.Hand is not null);
        Villager[] company = [.. there?.Select(static seat => seat.Villager).OfType<Villager>() ?? []];
        foreach (var player in hand.Players.Where(static player => player.IsConnected))
            foreach (var villager in company)
                if ((m_Hands[(player.Player, villager)] = m_Hands.GetValueOrDefault((player.Player, villager)) + 1) % HANDS == 0)
                    Enjoyed?.Invoke(player.Player, villager);
    }
}
