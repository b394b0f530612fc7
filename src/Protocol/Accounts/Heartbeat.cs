namespace Quillfern.Protocol.Accounts;

/// <summary>Asks whether the server can be reached and still accepts the player's token. The answer has no members of its own.</summary>
public static class Heartbeat
{
    public const string PATH = "heartbeat/heartbeat";
}
