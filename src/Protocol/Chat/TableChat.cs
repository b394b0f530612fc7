namespace Quillfern.Protocol.Chat;

/// <summary>Talk at a table, over its own line.</summary>
public static class TableChatCommands
{
    public const string SEND = "sendPokerTableMessage";
    public const string RECEIVED = "onSendPokerTableMessage";

    /// <summary>The argument by which the writer tells that his line greets the others, and its value.</summary>
    public const string SAY = "say", HI = "hi";
}
