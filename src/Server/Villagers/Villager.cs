using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Villagers;

/// <summary>Somebody whom players meet again, today and tomorrow, always with the same face and habits.</summary>
/// <param name="Avatar">The item that he wears as his face.</param>
/// <param name="Picture">A drawing of the client.</param>
/// <param name="SaloonId">Where he plays most evenings. There nobody else has his face.</param>
public sealed record Villager(int Id, string Name, int Avatar, string Picture, int Level, Temperament Temperament, int SaloonId)
{
    private const int FIRST_ID = 2_000_000_001;
    private const int FIRST_AVATAR = 101;
    private const int FIRST_SALOON = 1001;

    // One name for each saloon. Numbers follow from the order, so that newcomers go to the end of all lines at once.
    private static readonly (string Face, string[] Names)[] m_Names =
    [
        ("avatar_01_nana", ["Marigold", "Solveig", "Concetta", "Agnieszka", "Wilhelmina"]),
        ("avatar_02_captain", ["Oskar", "Joost", "Eamon", "Anders", "Fedele"]),
        ("avatar_03_amara", ["Amara", "Zoë", "Noémie", "Thandiwe", "Efua"]),
        ("avatar_04_kenji", ["Kenji", "Minh", "Jun", "Wei", "Ryo"]),
        ("avatar_05_leyla", ["Leyla", "İpek", "Samira", "Nour", "Yasmin"]),
        ("avatar_06_raj", ["Raj", "Gurdeep", "Harjit", "Arjun", "Balwinder"]),
        ("avatar_07_pippa", ["Pippa", "Saoirse", "Linnéa", "Maisie", "Fleur"]),
        ("avatar_08_ivo", ["Ivo", "Anselmo", "Γιάννης", "Bertil", "Wendell"]),
        ("avatar_13_redpanda", ["Bramble", "Дмитрий", "Tenzin", "Lupe", "Maple"]),
        ("avatar_14_raccoon", ["Juniper", "Çağrı", "Mitsuko", "Mateus", "Rufus"]),
        ("avatar_15_piglet", ["Clover", "Zsófi", "Noelani", "Heather", "Truffle"]),
        ("avatar_16_beaver", ["Thijs", "Tuuli", "Paloma", "Wanjiru", "Alder"]),
        ("avatar_17_badger", ["Hazel", "Bruno", "Ingeborg", "Tadeusz", "Kwame"]),
        ("avatar_18_owl", ["Olwen", "Søren", "Minerva", "Евгений", "Luna"]),
        ("avatar_19_bear", ["Björn", "Ursula", "Honey", "Otso", "Barnaby"]),
        ("avatar_20_squirrel", ["Nutmeg", "Eeva", "Rasmus", "Chiara", "Filbert"]),
        ("avatar_21_mouse", ["Pip", "Anouk", "Fabrizio", "Sesame", "Mina"]),
        ("avatar_22_hare", ["Willow", "Jarek", "Fenna", "Tariq", "Poppy"]),
        ("avatar_23_frog", ["Reed", "Loïc", "Ondřej", "Lily", "Marsh"]),
        ("avatar_24_otter", ["Finn", "Odette", "Marisol", "Kaito", "Brook"]),
    ];

    public static readonly IReadOnlyList<Villager> All =
        [.. from home in Enumerable.Range(0, m_Names[0].Names.Length) from face in Enumerable.Range(0, m_Names.Length) select Create(home, face)];

    /// <summary>Null for everybody else.</summary>
    public static Villager? Find(int id) => All.ElementAtOrDefault(id - FIRST_ID);

    private static Villager Create(int home, int face)
    {
        var (picture, names) = m_Names[face];
        var drawing = int.Parse(picture.Split('_')[1]);
        return new(FIRST_ID + home * m_Names.Length + face, names[home], FIRST_AVATAR + drawing - 1, $"art/avatars/{picture}",
            1 + 3 * home + face % 4, Temperament.All[(home + face) % Temperament.All.Count], FIRST_SALOON + home);
    }
}
