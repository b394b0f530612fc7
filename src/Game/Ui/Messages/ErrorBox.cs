namespace Quillfern.Game.Ui;

/// <summary>
/// Describes how a refusal is shown: text keys, and what the button does. Without a title or message, the error code or the server's own
/// words are shown.
/// </summary>
/// <param name="Stays">Whether the box stays open after its button has been pressed.</param>
/// <param name="Close">What the cross does. Without it there is no cross.</param>
public sealed record ErrorBox(string? Title, string Message, string Button = "OK", Action? Action = null, bool Stays = false, Action? Close = null)
{
    /// <summary>Opens a separate window for the refusal instead of the box.</summary>
    public Action? Open { get; init; }
}
