using Quillfern.Server.Accounts;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>Somebody whom players can meet: a player, or a villager.</summary>
/// <param name="Picture">A drawing of the client; empty for a player, who wears one of his things.</param>
public sealed record Person(int Id, string Name, int Level, long Chips, string Picture, int Avatar);

public sealed class People(AccountStore accounts)
{
    private const int NO_AVATAR = -1;

    /// <summary>Null when there is nobody by that number.</summary>
    public Person? Find(int id)
    {
        if (Villager.Find(id) is { } villager) return new(id, villager.Name, villager.Level, ChipsOf(villager), villager.Picture, villager.Avatar);
        return accounts.Find(id) is { } player ? new(id, player.Nickname, player.Level, player.Chips, "", NO_AVATAR) : null;
    }

    /// <summary>Villagers are as rich as their level, and no two alike.</summary>
    private static long ChipsOf(Villager villager) => 2_000L * villager.Level * villager.Level + 1_730L * (villager.Id % 1_000);
}
