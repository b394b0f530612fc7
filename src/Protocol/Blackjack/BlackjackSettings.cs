namespace Quillfern.Protocol.Blackjack;

/// <summary>Names of the server's settings for blackjack.</summary>
public static class BlackjackSettings
{
    /// <summary>How many tables a player may have open.</summary>
    public const string MOST_TABLES = "MAX_TABLES_FOR_BLACKJACK_MULTITABLE";

    /// <summary>How many times a table's highest buy-in a player must own before the game recommends the table.</summary>
    public const string SPARE_BUY_INS = "BLACKJACK_RECOMMENDED_ID_MULTIPLIER";
}
