using System.Text.Json.Nodes;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Server.Boardwalk;

/// <summary>Where a board can lie. The harbour's names stand in the game's own texts and follow its language; others bring theirs along.</summary>
internal static class Editions
{
    private const int HARBOUR = 1, SNOWPEAK = 2;

    private static readonly (string Key, string Name)[] m_Snowpeak =
    [
        ("BW_GO", "Base Camp"), ("BW_BROWN_1", "Goat Track"), ("BW_TREASURE_CHEST", "Hidden Cache"), ("BW_BROWN_2", "Cowbell Lane"), ("BW_STATION_1", "Valley Halt"),
        ("BW_LIGHT_BLUE_1", "Icicle Steps"), ("BW_CHANCE", "Snow Globe"), ("BW_LIGHT_BLUE_2", "Frostwater Walk"), ("BW_POWER_PLANT", "Wind Wheel"),
        ("BW_PINK_1", "Cocoa Corner"), ("BW_PINK_2", "Ice Rink Court"), ("BW_PINK_3", "Scarf Street"), ("BW_STATION_2", "Pinewood Halt"),
        ("BW_ORANGE_1", "Honey Market"), ("BW_ORANGE_2", "Sledge Street"), ("BW_ORANGE_3", "Alphorn Yard"),
        ("BW_RED_1", "Berry Square"), ("BW_RED_2", "Candle Alley"), ("BW_RED_3", "Puppet Street"), ("BW_STATION_3", "Gorge Halt"),
        ("BW_YELLOW_1", "Buttercup Terrace"), ("BW_YELLOW_2", "Cheesemaker's Bend"), ("BW_YELLOW_3", "Goldcrest Avenue"), ("BW_PUMP_HOUSE", "Mountain Spring"),
        ("BW_GREEN_1", "Larch Crescent"), ("BW_GREEN_2", "Fir Hill"), ("BW_STATION_4", "Summit Halt"), ("BW_DARK_BLUE_1", "Moonlight Ridge"), ("BW_DARK_BLUE_2", "Starlight Promenade"),
    ];

    private static readonly BoardwalkLocalizationData[] m_All =
    [
        Edition(HARBOUR, "harbour", []),
        Edition(SNOWPEAK, "snowpeak", [.. m_Snowpeak.Select(static tile => new BoardText { Key = tile.Key, Text = tile.Name })]),
    ];

    public static bool Has(ChooseLocalization choice) =>
        m_All.Any(edition => edition.LocalizationID == choice.LocalizationID && edition.Languages.Any(language => language.LanguageID == choice.LanguageID));

    public static JsonArray ToJson() => [.. m_All.Select(static edition => edition.ToJson())];

    private static BoardwalkLocalizationData Edition(int id, string label, IReadOnlyList<BoardText> names) => new()
    {
        LocalizationID = id,
        LanguageKey = "BOARD_" + label.ToUpperInvariant(),
        FlagURL = $"art/board/button_{label}",
        Languages = [new() { LanguageID = 1, LanguageName = "English", LanguageLabel = label, Translations = names }],
    };
}
