namespace Quillfern.Protocol.Boardwalk;

public enum BoardwalkTileType
{
    Street,
    Chance,
    TreasureChest,
    PowerPlant,
    PumpHouse,
    Go,
    TrainStation,
    RollAgain,
}

public enum BoardwalkStreetColor
{
    Brown,
    LightBlue,
    Pink,
    Orange,
    Red,
    Yellow,
    Green,
    DarkBlue,
    None,
}

/// <summary>Converts kinds of tiles and colours of streets to and from the words that are sent.</summary>
public static class BoardwalkConverter
{
    private static readonly string[] m_Types = ["street", "chance", "treasure_chest", "power_plant", "pump_house", "go", "train_station", "roll_again"];
    private static readonly string[] m_Colors = ["brown", "light_blue", "pink", "orange", "red", "yellow", "green", "dark_blue"];

    /// <summary>Returns the kind of tile that a word stands for. Unknown words count as streets.</summary>
    public static BoardwalkTileType ConvertTileType(string word) => (BoardwalkTileType)Math.Max(0, Array.IndexOf(m_Types, word));

    public static BoardwalkStreetColor ConvertTileColor(string word) =>
        Array.IndexOf(m_Colors, word) is >= 0 and var color ? (BoardwalkStreetColor)color : BoardwalkStreetColor.None;

    public static string WordOf(BoardwalkTileType type) => m_Types[(int)type];
    public static string WordOf(BoardwalkStreetColor color) => color == BoardwalkStreetColor.None ? "" : m_Colors[(int)color];
}
