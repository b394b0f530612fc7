using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Server.Accounts;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>Somebody whom players can meet: a player or a villager.</summary>
/// <param name="Picture">The path of the person's portrait among the pictures of the client.</param>
/// <param name="Avatar">The number of the item that the person wears as their portrait; -1 for none.</param>
public sealed record Person(int Id, string Name, int Level, long Chips, string Picture, int Avatar)
{
    /// <summary>Describes the person for lists and profiles.</summary>
    public PlayerData Describe() => new() { UserId = Id, NickName = Name, Level = Level, Chips = Chips, Avatar = Picture, AvatarId = Avatar };
}

public sealed class People(AccountStore accounts)
{
    /// <summary>
    /// Returns the item that a player wears as their portrait. It isn't called for villagers, who never change their portraits. Null if the
    /// server runs without items.
    /// </summary>
    public Func<int, ItemData>? FaceOf { get; set; }

    /// <summary>Whether a player has muted somebody. Nobody is muted if the server runs without chats.</summary>
    public Func<int, int, bool> HasMuted { get; set; } = static (_, _) => false;

    /// <summary>Returns the player or villager with this number; null if there is none.</summary>
    public Person? Find(int id)
    {
        if (Villager.Find(id) is { } villager) return new(id, villager.Name, villager.Level, villager.Chips, villager.Picture, villager.Avatar);
        if (accounts.Find(id) is not { } player) return null;
        var face = FaceOf?.Invoke(id);
        return new(id, player.Nickname, player.Level, player.Chips, face?.ImageUrl ?? "", face?.ItemId ?? -1);
    }
}
