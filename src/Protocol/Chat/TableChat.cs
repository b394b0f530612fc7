namespace Quillfern.Protocol.Chat;

/// <summary>Commands for the chat at a table, on the table's own connection.</summary>
public static class TableChatCommands
{
    public const string SEND = "sendPokerTableMessage", SEND_AT_BLACKJACK = "sendBlackjackTableMessage";
    public const string RECEIVED = "onSendPokerTableMessage", RECEIVED_AT_BLACKJACK = "onSendBlackjackTableMessage";

    /// <summary>Something that a player with an older client has said.</summary>
    public const string RECEIVED_FROM_OLDER_CLIENT = "onEmotionSend";

    /// <summary>The argument that marks a message as a greeting, and its value.</summary>
    public const string SAY = "say", HI = "hi";
}
