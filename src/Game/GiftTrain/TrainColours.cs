namespace Quillfern.Game.GiftTrain;

/// <summary>The paint of the wagons, by the names of colours that trains come with.</summary>
internal static class TrainColours
{
    private static readonly string[] m_InTurn = ["fern", "ink", "plum"];

    private static readonly Dictionary<string, string> m_ByName = new(StringComparer.OrdinalIgnoreCase)
    {
        ["LightBlue"] = "ink",
        ["DarkBlue"] = "ink",
        ["BlueGreen"] = "fern",
        ["Green"] = "fern",
        ["YellowGreen"] = "fern",
        ["Magenta"] = "plum",
        ["Pink"] = "plum",
        ["Purple"] = "plum",
        ["Orange"] = "ember",
        ["Red"] = "ember",
        ["Yellow"] = "ember",
    };

    /// <summary>A train without a colour, or with one that nobody knows, is a gay one.</summary>
    public static string Of(string name, int index) =>
        m_ByName.GetValueOrDefault(string.Concat(name.Split(' ', '\t')), m_InTurn[(index + m_InTurn.Length - 1) % m_InTurn.Length]);
}
