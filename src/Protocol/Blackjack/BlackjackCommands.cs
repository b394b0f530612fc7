namespace Quillfern.Protocol.Blackjack;

/// <summary>Messages that the server sends to blackjack tables only. The spellings are those of the contract.</summary>
public static class BlackjackCommands
{
    /// <summary>The zone of all blackjack tables.</summary>
    public const string ZONE = "Blackjackzone";

    public const string ON_PLAYER_LEAVES = "LeaveGame";
    public const string ON_ASK_BET = "ask_bet";
    public const string ON_BET_PLACED = "bet_placed";
    public const string ON_INIT_ROUND = "init_round";
    public const string ON_NEXT_ACTION = "next_action";
    public const string ON_STAND = "stand";
    public const string ON_HIT = "hit";
    public const string ON_DOUBLE = "double";
    public const string ON_SPLIT = "split";
    public const string ON_DEALER_CARDS = "dealer_cards";
    public const string ON_END_ROUND = "end_round";
    public const string ON_UPDATE_PLAYER_CHIPS = "updatePlayersChips";
}

/// <summary>Requests that only blackjack tables accept.</summary>
public static class BlackjackRequest
{
    public const string PROCESS_ACTION = "processAction";
    public const string EXIT = "requestExitBlackjack";

    /// <summary>
    /// Leaves the table immediately. With <see cref="EXIT"/>, a player who has a bet in the round is first asked to confirm.
    /// </summary>
    public const string EXIT_NOW = "handleExitGame";
}

/// <summary>What a player can do in a round. The words are those that are sent.</summary>
public static class BlackjackUserDecision
{
    public const string BET = "bet";
    public const string STAND = "stand";
    public const string HIT = "hit";
    public const string DOUBLE = "double";
    public const string SPLIT = "split";
}
