namespace Quillfern.Protocol.Http;

/// <summary>A refusal in the server's words. The game acts on <see cref="MessageCode"/>.</summary>
public sealed class ErrorMessageObject : HttpResult
{
    public const string NAME = "Error";

    /// <summary>One of <see cref="RefusalCodes"/>, or a code of the refused request; -1 if the server hasn't sent any.</summary>
    public int MessageCode = -1;

    /// <summary>A sentence for logs, and for clients that don't know <see cref="MessageKey"/>.</summary>
    public string Message = "";

    /// <summary>The key of the text that the player gets in their language.</summary>
    public string MessageKey = "";

    /// <summary>Text key of the name of the table that the refusal is about. Empty if it names none.</summary>
    public string Table = "";

    public override string Name => NAME;

    /// <summary>
    /// Whether the game can't continue: it has to be updated, the server is in maintenance, or the player is logged in on another device.
    /// </summary>
    public bool EndsThisRun =>
        MessageCode is RefusalCodes.OLD_CLIENT or RefusalCodes.MAINTENANCE or RefusalCodes.UNKNOWN_TOKEN or RefusalCodes.OTHER_MAINTENANCE;

    /// <summary>Whether the player can't play at all. They then see the refusal even if they haven't asked for anything.</summary>
    public bool StopsPlayer => EndsThisRun || MessageCode is RefusalCodes.BANNED or RefusalCodes.ON_BREAK;

    protected override void Fields(JsonKeys keys)
    {
        MessageCode = keys.Int("messageCode", MessageCode);
        // Servers send the code by both names.
        _ = keys.Int("code", MessageCode);
        Message = keys.Text("message", Message);
        MessageKey = keys.Text("languageKey", MessageKey);
        Table = keys.Text("table", Table, unless: "");
    }
}
