using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Server.Accounts;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>Somebody whom players can meet: a player, or a villager.</summary>
/// <param name="Picture">A drawing of the client.</param>
/// <param name="Avatar">The thing that he wears as his face.</param>
public sealed record Person(int Id, string Name, int Level, long Chips, string Picture, int Avatar)
{
    /// <summary>What lists and profiles tell of him.</summary>
    public PlayerData Describe() => new() { UserId = Id, NickName = Name, Level = Level, Chips = Chips, Avatar = Picture, AvatarId = Avatar };
}

public sealed class People(AccountStore accounts)
{
    /// <summary>What a player wears. Villagers have their own faces.</summary>
    public Func<int, ItemData>? FaceOf { get; set; }

    /// <summary>Null when there is nobody by that number.</summary>
    public Person? Find(int id)
    {
        if (Villager.Find(id) is { } villager) return new(id, villager.Name, villager.Level, villager.Chips, villager.Picture, villager.Avatar);
        if (accounts.Find(id) is not { } player) return null;
        var face = FaceOf?.Invoke(id);
        return new(id, player.Nickname, player.Level, player.Chips, face?.ImageUrl ?? "", face?.ItemId ?? -1);
    }
}
