namespace Quillfern.Engine.Hosting;

/// <summary>A notification that the system shows after the game has ended.</summary>
/// <param name="Time">When it is shown, in seconds of <see cref="IHost.Clock"/>.</param>
/// <param name="Picture">The name of the drawing beside the message.</param>
/// <param name="Latest">
/// After this time it isn't true any more. The computer may sleep until then. Null if it can be shown at any later time.
/// </param>
public sealed record LeftNotice(double Time, string Title, string Message, string Picture, double? Latest = null);
