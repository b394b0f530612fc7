namespace Quillfern.Protocol.Chat;

/// <summary>Commands for the chat at a table, on the table's own connection.</summary>
public static class TableChatCommands
{
    /// <summary>Says something, with a <see cref="SpokenMessage"/>.</summary>
    public const string SEND = "sendPokerTableMessage", SEND_AT_BLACKJACK = "sendBlackjackTableMessage";

    /// <summary>Brings what somebody has said, as a <see cref="ChatMessage"/>.</summary>
    public const string RECEIVED = "onSendPokerTableMessage", RECEIVED_AT_BLACKJACK = "onSendBlackjackTableMessage";

    /// <summary>Something that a player with an older client has said, as an <see cref="ItemSaid"/>. This server never sends it.</summary>
    public const string RECEIVED_FROM_OLDER_CLIENT = "onEmotionSend";

    /// <summary>The argument by which the writer's client marks a message as a greeting, and its value.</summary>
    public const string SAY = "say", HI = "hi";
}
