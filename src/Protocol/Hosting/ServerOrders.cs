using System.Globalization;

namespace Quillfern.Protocol.Hosting;

/// <summary>The orders that a game writes to the standard input of its own server.</summary>
public static class ServerOrders
{
    private const string PLAY_OUT = "play out ";

    /// <summary>Returns the order to play out the running hands, which the game gives when the player closes it.</summary>
    /// <param name="player">The player's number; 0 if nobody has logged in.</param>
    public static string PlayOut(long player) => string.Create(CultureInfo.InvariantCulture, $"{PLAY_OUT}{player}");

    /// <summary>
    /// Returns the number of the player who closes the game; 0 if nobody has logged in. Null if the order is another one.
    /// </summary>
    public static int? WhoPlaysOut(string order) =>
        order.StartsWith(PLAY_OUT, StringComparison.Ordinal)
            && int.TryParse(order.AsSpan(PLAY_OUT.Length), CultureInfo.InvariantCulture, out var player) ? player : null;
}
