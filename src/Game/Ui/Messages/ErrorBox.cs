namespace Quillfern.Game.Ui;

/// <summary>How a refusal is told: keys of texts, and what the button does. Without a title or a message of its own it shows the server's words.</summary>
/// <param name="Stays">The box stays also when its button has been pressed.</param>
/// <param name="Close">What its cross does; without it there is none.</param>
public sealed record ErrorBox(string? Title, string Message, string Button = "OK", Action? Action = null, bool Stays = false, Action? Close = null)
{
    /// <summary>Tells the refusal in a window of its own, in place of the box.</summary>
    public Action? Open { get; init; }
}
