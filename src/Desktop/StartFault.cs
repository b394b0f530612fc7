namespace Quillfern.Desktop;

/// <summary>Why the game can't start, in one sentence that tells what to do.</summary>
internal sealed class StartFault(string message, Exception? cause = null) : Exception(message, cause);
