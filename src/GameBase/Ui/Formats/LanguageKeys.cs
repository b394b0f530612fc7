namespace Quillfern.GameBase.Ui;

/// <summary>What the tag on a player's seat shows: their last action, or a state such as being away.</summary>
public enum GameState
{
    SmallBlind,
    BigBlind,
    Check,
    Bet,
    Call,
    Raise,
    Fold,
    AllIn,
    Winner,
    Away,
    Stand,
    Hit,
    Double,
    Split,
}

/// <summary>Finds the game's text keys for words that the servers use. Returns an empty key for unknown words.</summary>
public static class LanguageKeys
{
    private static readonly string[] m_Places =
        ["FIRST", "SECOND", "THIRD", "FOURTH", "FIFTH", "SIXTH", "SEVENTH", "EIGHTH", "NINTH"];

    /// <summary>Returns the text key for the name of a poker hand. The name must be in small letters, as the servers write it.</summary>
    public static string GetHandTypeLanguageKey(string handType) => handType switch
    {
        "highcard" or "handranks_highcard" => "HANDRANKS_HIGH_CARD",
        "pair" or "handranks_pair" => "HANDRANKS_PAIR",
        "twopairs" or "handranks_twopair" or "handranks_twopairs" => "HANDRANKS_TWO_PAIR",
        "trips" or "handranks_trips" or "handranks_threeofakind" => "HANDRANKS_THREE_OF_A_KIND",
        "straight" or "handranks_straight" => "HANDRANKS_STRAIGHT",
        "flush" or "handranks_flush" => "HANDRANKS_FLUSH",
        "fullhouse" or "handranks_fullhouse" => "HANDRANKS_FULL_HOUSE",
        "quads" or "handranks_quads" or "handranks_fourofkind" => "HANDRANKS_FOUR_OF_A_KIND",
        "straightflush" or "handranks_straightflush" => "HANDRANKS_STRAIGHT_FLUSH",
        "royalflush" or "handranks_royalflush" => "HANDRANKS_ROYAL_FLUSH",
        _ => "",
    };

    /// <summary>Returns the text key of an ordinal number: "FIRST" for 1, and so on up to 9. Empty for all other numbers.</summary>
    public static string GetOrdinalNumberLanguageKey(int place) => m_Places.ElementAtOrDefault(place - 1) ?? "";

    /// <summary>Returns the Roman numeral of a rank within a league. Ranks are counted from 0.</summary>
    public static string ConvertToRoman(int rankIndex) => rankIndex switch { 0 => "I", 1 => "II", 2 => "III", _ => "" };

    public static string GetGameStateLanguageKey(GameState state) => state switch
    {
        GameState.SmallBlind => "SMALL_BLIND",
        GameState.BigBlind => "BIG_BLIND",
        GameState.Check => "CHECK",
        GameState.Bet => "BET",
        GameState.Call => "CALL",
        GameState.Raise => "RAISE",
        GameState.Fold => "FOLD",
        GameState.AllIn => "ALL_IN",
        GameState.Winner => "WINNER",
        GameState.Away => "AWAY",
        GameState.Stand => "STAND",
        GameState.Hit => "HIT",
        GameState.Double => "DOUBLE",
        GameState.Split => "SPLIT",
        _ => "",
    };
}
