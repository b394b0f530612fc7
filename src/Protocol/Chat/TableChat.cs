namespace Quillfern.Protocol.Chat;

/// <summary>Talk at a table, over its own line.</summary>
public static class TableChatCommands
{
    public const string SEND = "sendPokerTableMessage";
    public const string RECEIVED = "onSendPokerTableMessage";
}
