namespace Quillfern.Game.Poker.Offline;

public enum HandValue { HIGH_CARD, PAIR, TWO_PAIR, THREE_OF_KIND, STRAIGHT, FLUSH, FULL_HOUSE, FOUR_OF_A_KIND, STRAIGHT_FLUSH, ROYAL_FLUSH }

/// <summary>The names of hands in lower case. <see cref="GameBase.Ui.LanguageKeys"/> finds the translated text for each name.</summary>
public static class HandNames
{
    private static readonly string[] m_Names =
    [
        "handranks_highcard", "handranks_pair", "handranks_twopair", "handranks_threeofakind", "handranks_straight",
        "handranks_flush", "handranks_fullhouse", "handranks_fourofkind", "handranks_straightflush", "handranks_royalflush",
    ];

    public static string GetHandNameByNumber(HandValue hand) => m_Names[(int)hand];
}
