namespace Quillfern.GameBase;

/// <summary>Describes the popup for a request that the server has refused.</summary>
/// <param name="Title">The title's text key. If null, the title is the error code.</param>
/// <param name="Message">The message's text key. If empty, the popup shows the server's own message.</param>
/// <param name="Button">The button's text key.</param>
/// <param name="Action">What the button does, apart from closing the popup. Null for nothing.</param>
/// <param name="Stays">Whether the popup stays open after its button has been pressed.</param>
/// <param name="Close">
/// Called when the player closes the popup. Null for nothing. If there is also an <paramref name="Action"/>, the popup has a cross for it.
/// </param>
public sealed record ErrorBox(string? Title, string Message, string Button = "OK", Action? Action = null, bool Stays = false, Action? Close = null)
{
    /// <summary>Opens a special popup for the refusal instead of this one. Null if there is none.</summary>
    public Action? Open { get; init; }
}
