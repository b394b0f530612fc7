using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Friends;

/// <summary>With which villagers a player has sat at tables since the server has begun. One who has enjoyed that would like to see him again.</summary>
internal sealed class Acquaintances(Floor floor)
{
    private const int HANDS = 12;

    private readonly Dictionary<(int Player, Villager Villager), int> m_Hands = [];

    /// <summary>Called with a player and a villager after each good while at one table.</summary>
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
