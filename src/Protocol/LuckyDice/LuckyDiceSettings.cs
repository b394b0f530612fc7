namespace Quillfern.Protocol.LuckyDice;

/// <summary>Names of the server's settings for the lucky dice.</summary>
public static class LuckyDiceSettings
{
    /// <summary>Whether the lobby has the tent with the small games and, in spite of the name, the button for blackjack.</summary>
    public const string SHOWN_IN_LOBBY = "LUCKY_DICE_SHOWN_IN_HUB";

    /// <summary>The level that a player needs.</summary>
    public const string LEVEL = "LUCKY_DICE_LEVEL";
}
