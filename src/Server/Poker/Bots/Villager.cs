namespace Quillfern.Server.Poker.Bots;

/// <summary>Somebody whom players meet again at other tables, always with the same face and habits.</summary>
/// <param name="Picture">A drawing of the client.</param>
public sealed record Villager(string Name, string Picture, Temperament Temperament)
{
    public static readonly IReadOnlyList<Villager> All =
    [
        new("Marigold", "art/avatars/avatar_01_nana", Temperament.Sly),
        new("Solveig", "art/avatars/avatar_01_nana", Temperament.Careful),
        new("Oskar", "art/avatars/avatar_02_captain", Temperament.Bold),
        new("Joost", "art/avatars/avatar_02_captain", Temperament.Curious),
        new("Amara", "art/avatars/avatar_03_amara", Temperament.Steady),
        new("Zoë", "art/avatars/avatar_03_amara", Temperament.Bold),
        new("Kenji", "art/avatars/avatar_04_kenji", Temperament.Bold),
        new("Minh", "art/avatars/avatar_04_kenji", Temperament.Steady),
        new("Leyla", "art/avatars/avatar_05_leyla", Temperament.Careful),
        new("İpek", "art/avatars/avatar_05_leyla", Temperament.Sly),
        new("Gurdeep", "art/avatars/avatar_06_raj", Temperament.Steady),
        new("Raj", "art/avatars/avatar_06_raj", Temperament.Curious),
        new("Pippa", "art/avatars/avatar_07_pippa", Temperament.Curious),
        new("Saoirse", "art/avatars/avatar_07_pippa", Temperament.Bold),
        new("Ivo", "art/avatars/avatar_08_ivo", Temperament.Careful),
        new("Anselmo", "art/avatars/avatar_08_ivo", Temperament.Sly),
        new("Дмитрий", "art/avatars/avatar_13_redpanda", Temperament.Bold),
        new("Lupe", "art/avatars/avatar_13_redpanda", Temperament.Sly),
        new("Bramble", "art/avatars/avatar_13_redpanda", Temperament.Bold),
        new("Tenzin", "art/avatars/avatar_13_redpanda", Temperament.Steady),
        new("Çağrı", "art/avatars/avatar_14_raccoon", Temperament.Sly),
        new("Mitsuko", "art/avatars/avatar_14_raccoon", Temperament.Steady),
        new("Mateus", "art/avatars/avatar_14_raccoon", Temperament.Sly),
        new("Juniper", "art/avatars/avatar_14_raccoon", Temperament.Curious),
        new("Zsófi", "art/avatars/avatar_15_piglet", Temperament.Curious),
        new("Heather", "art/avatars/avatar_15_piglet", Temperament.Careful),
        new("Noelani", "art/avatars/avatar_15_piglet", Temperament.Careful),
        new("Clover", "art/avatars/avatar_15_piglet", Temperament.Curious),
        new("Tuuli", "art/avatars/avatar_16_beaver", Temperament.Curious),
        new("Paloma", "art/avatars/avatar_16_beaver", Temperament.Steady),
        new("Thijs", "art/avatars/avatar_16_beaver", Temperament.Careful),
        new("Wanjiru", "art/avatars/avatar_16_beaver", Temperament.Steady),
    ];

    /// <summary>Somebody who doesn't sit here yet, and looks like nobody who does.</summary>
    public static Villager Invite(IReadOnlyCollection<Villager> seated, Random random)
    {
        Villager[] free = [.. All.Where(villager => seated.All(other => other.Picture != villager.Picture))];
        return free[random.Next(free.Length)];
    }
}
