using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Server.Boardwalk;

/// <summary>
/// The themes of the board that players can choose from, such as the harbour. Names of tiles and words on cards are keys of the game's own
/// texts, so that they appear in the player's language.
/// </summary>
internal static class Editions
{
    private const int HARBOUR = 1, SNOWPEAK = 2;

    private static readonly string[] m_Snowpeak =
    [
        "GO", "BROWN_1", "TREASURE_CHEST", "BROWN_2", "STATION_1", "LIGHT_BLUE_1", "CHANCE", "LIGHT_BLUE_2", "POWER_PLANT", "PINK_1", "PINK_2",
            "PINK_3", "STATION_2",
        "ORANGE_1", "ORANGE_2", "ORANGE_3", "RED_1", "RED_2", "RED_3", "STATION_3", "YELLOW_1", "YELLOW_2", "YELLOW_3", "PUMP_HOUSE", "GREEN_1",
            "GREEN_2", "STATION_4",
        "DARK_BLUE_1", "DARK_BLUE_2", "CHANCE_DESCRIPTION_NEW",
        "CARD_MOVE_TILE_1", "CARD_RECEIVE_CHIPS_1", "CARD_RECEIVE_CHIPS_2", "CARD_RECEIVE_CHIPS_3", "CARD_RECEIVE_CHIPS_4", "CARD_RECEIVE_CHIPS_5",
    ];

    public static IReadOnlyList<BoardwalkLocalizationData> All { get; } =
    [
        Edition(HARBOUR, "harbour", []),
        Edition(SNOWPEAK, "snowpeak", [.. m_Snowpeak.Select(static tile => new BoardText { Key = "BW_" + tile, Text = "SNOWPEAK_" + tile })]),
    ];

    public static bool Has(ChooseLocalization choice) =>
        All.Any(edition => edition.LocalizationID == choice.LocalizationID && edition.Languages.Any(language => language.LanguageID == choice.LanguageID));

    private static BoardwalkLocalizationData Edition(int id, string label, IReadOnlyList<BoardText> names) => new()
    {
        LocalizationID = id,
        LanguageKey = "BOARD_" + label.ToUpperInvariant(),
        FlagURL = $"art/board/button_{label}",
        Languages = [new() { LanguageID = 1, LanguageLabel = label, Translations = names }],
    };
}
