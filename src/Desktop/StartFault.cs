namespace Quillfern.Desktop;

/// <summary>The reason why the game can't start, in one sentence that says what to do.</summary>
internal sealed class StartFault(string message, Exception? cause = null) : Exception(message, cause);
