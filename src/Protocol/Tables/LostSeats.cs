namespace Quillfern.Protocol.Tables;

/// <summary>Keys of the texts for players who have lost a seat because they were away for too long.</summary>
public static class LostSeats
{
    public const string AWAY = "kicked_for_inactive";

    /// <summary>The player has lost a bet, too.</summary>
    public const string WITH_BET = "kicked_for_inactive_with_bet";

    /// <summary>The player had no chips left at the table, so none have come back to their purse.</summary>
    public const string BROKE = "kicked_without_chips";

    /// <summary>The seat was in a cup that was still waiting for players, so nothing had been paid.</summary>
    public const string BEFORE_START = "kicked_before_start";

    /// <summary>The seat was at a lesson, which costs nothing.</summary>
    public const string LESSON = "INACTIVE_IN_TUTORIAL_MESSAGE";
}
