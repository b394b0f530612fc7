using System.Globalization;

namespace Quillfern.Protocol.Hosting;

/// <summary>What a game writes to the standard input of its own server.</summary>
public static class ServerOrders
{
    private const string PLAY_OUT = "play out ";

    /// <summary>The player closes the game, and nothing has failed: what he has begun counts.</summary>
    /// <param name="player">His number; 0 when nobody has logged in.</param>
    public static string PlayOut(long player) => string.Create(CultureInfo.InvariantCulture, $"{PLAY_OUT}{player}");

    /// <summary>Who closes the game; null for any other order.</summary>
    public static int? WhoPlaysOut(string order) =>
        order.StartsWith(PLAY_OUT, StringComparison.Ordinal)
            && int.TryParse(order.AsSpan(PLAY_OUT.Length), CultureInfo.InvariantCulture, out var player) ? player : null;
}
