namespace Quillfern.Game.GiftTrain;

/// <summary>Finds the paint of the wagons for the colour names that the server sends.</summary>
internal static class TrainColours
{
    private static readonly string[] m_InTurn = ["fern", "ink", "plum"];

    private static readonly Dictionary<string, string> m_ByName = new(StringComparer.OrdinalIgnoreCase)
    {
        ["LightBlue"] = "sky",
        ["DarkBlue"] = "ink",
        ["BlueGreen"] = "teal",
        ["Green"] = "fern",
        ["YellowGreen"] = "moss",
        ["Magenta"] = "berry",
        ["Pink"] = "rose",
        ["Purple"] = "plum",
        ["Orange"] = "amber",
        ["Red"] = "brick",
        ["Yellow"] = "corn",
    };

    /// <summary>
    /// Returns the paint of a wagon. If the train has no colour or an unknown one, its wagons are painted differently, in turn.
    /// </summary>
    public static string Of(string name, int index) =>
        m_ByName.GetValueOrDefault(string.Concat(name.Split(' ', '\t')), m_InTurn[(index + m_InTurn.Length - 1) % m_InTurn.Length]);
}
