namespace Quillfern.Desktop;

/// <summary>Thrown when the game can't start. The message tells the player why.</summary>
internal sealed class StartFault(string message, Exception? cause = null) : Exception(message, cause);
