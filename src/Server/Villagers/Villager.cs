
namespace Quillfern.Server.Villagers;

/// <summary>A bot that players meet again and again, always with the same name, portrait and habits.</summary>
/// <param name="Country">The country where the villager was born, as two letters. Empty if that is the village.</param>
/// <param name="Avatar">The item that the villager wears as their portrait.</param>
/// <param name="Picture">The portrait, as the path of a drawing in the client.</param>
/// <param name="SaloonId">The location where the villager usually plays. No other villager there has the same portrait.</param>
public sealed record Villager(int Id, string Name, string Country, int Avatar, string Picture, int Level, Temperament Temperament, int SaloonId)
{
    private const int FIRST_ID = 2_000_000_001;
    private const int FIRST_AVATAR = 101;
    private const int FIRST_SALOON = 1001;

    // Each portrait has one name for each location, with the country of birth if that isn't the village. The order of the names decides the
    // IDs of the villagers, so new names can only be added at the end, and to all rows together.
    private static readonly (string Face, string[] Names)[] m_Names =
    [
        ("avatar_01_nana", ["Marigold", "Solveig/no", "Concetta/it", "Agnieszka/pl", "Wilhelmina/nl"]),
        ("avatar_02_captain", ["Oskar/se", "Joost/nl", "Eamon/ie", "Anders/no", "Fedele/it"]),
        ("avatar_03_amara", ["Amara/ng", "Zoë/nl", "Noémie/fr", "Thandiwe/za", "Efua/gh"]),
        ("avatar_04_kenji", ["Kenji/jp", "Minh/vn", "Jun/kr", "Wei/cn", "Ryo/jp"]),
        ("avatar_05_leyla", ["Leyla", "İpek/tr", "Samira/ma", "Nour", "Yasmin"]),
        ("avatar_06_raj", ["Raj", "Gurdeep/in", "Harjit/in", "Arjun/in", "Balwinder/in"]),
        ("avatar_07_pippa", ["Pippa/gb", "Saoirse/ie", "Linnéa/se", "Maisie/gb", "Fleur/fr"]),
        ("avatar_08_ivo", ["Ivo", "Anselmo/it", "Γιάννης/gr", "Bertil/se", "Wendell/us"]),
        ("avatar_13_redpanda", ["Bramble", "Дмитрий/ru", "Tenzin/in", "Lupe", "Maple/ca"]),
        ("avatar_14_raccoon", ["Juniper", "Çağrı/tr", "Mitsuko/jp", "Mateus/br", "Rufus"]),
        ("avatar_15_piglet", ["Clover", "Zsófi/hu", "Noelani", "Heather", "Truffle"]),
        ("avatar_16_beaver", ["Thijs/nl", "Tuuli/fi", "Paloma/es", "Wanjiru", "Alder"]),
        ("avatar_17_badger", ["Hazel", "Bruno/br", "Ingeborg/de", "Tadeusz/pl", "Kwame/gh"]),
        ("avatar_18_owl", ["Olwen", "Søren/dk", "Minerva", "Евгений/ru", "Luna"]),
        ("avatar_19_bear", ["Björn/se", "Ursula/de", "Honey", "Otso/fi", "Barnaby"]),
        ("avatar_20_squirrel", ["Nutmeg", "Eeva/fi", "Rasmus/dk", "Chiara/it", "Filbert"]),
        ("avatar_21_mouse", ["Pip", "Anouk/fr", "Fabrizio/it", "Sesame", "Mina"]),
        ("avatar_22_hare", ["Willow", "Jarek/pl", "Fenna/nl", "Tariq/pk", "Poppy"]),
        ("avatar_23_frog", ["Reed", "Loïc/fr", "Ondřej/cz", "Lily", "Marsh"]),
        ("avatar_24_otter", ["Finn", "Odette/fr", "Marisol/co", "Kaito/jp", "Brook"]),
    ];

    public static readonly IReadOnlyList<Villager> All =
        [.. from home in Enumerable.Range(0, m_Names[0].Names.Length) from face in Enumerable.Range(0, m_Names.Length) select Create(home, face)];

    /// <summary>
    /// The villager's bank as players see it. It's enough for many evenings at their usual tables, and different for each villager.
    /// </summary>
    public long Chips => (long)(20_000 * Math.Pow(1.7, Level)) + 1_730 * (Id % 1_000);

    /// <summary>The villager's index in <see cref="All"/>.</summary>
    public int Number => Id - FIRST_ID;

    /// <summary>Returns the villager with this ID, or null if no villager has it.</summary>
    public static Villager? Find(int id) => All.ElementAtOrDefault(id - FIRST_ID);

    private static Villager Create(int home, int face)
    {
        var (picture, names) = m_Names[face];
        var drawing = int.Parse(picture.Split('_')[1]);
        var name = names[home].Split('/');
        return new(FIRST_ID + home * m_Names.Length + face, name[0], name.ElementAtOrDefault(1) ?? "", FIRST_AVATAR + drawing - 1, $"art/avatars/{picture}",
            1 + 3 * home + face % 4, Temperament.All[(home + face) % Temperament.All.Count], FIRST_SALOON + home);
    }
}
