using System.Collections.Concurrent;
using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.Shared.Line;

namespace Quillfern.Shared.Storms;

/// <summary>The whole game without a window, connected to the real server through a relay.</summary>
public abstract class RelayedGame : GameTest
{
    /// <summary>The buttons that lead a player on, the most urgent first.</summary>
    private static readonly string[] m_WaysOn = ["RestartButton", "OkButton", "GDPR_ACCEPT_ALL", "PlayAsGuestButton", "LookAgainButton"];

    private static readonly Vector2 m_Nowhere = new(float.NaN);

    protected RelayedGame()
    {
        Relay = new Relay(Server.Config, Clock);
        Log.Written.Add(Record);
    }

    protected Relay Relay { get; }

    /// <summary>Everything that the game has logged.</summary>
    protected ConcurrentQueue<string> Said { get; } = [];

    protected override BaseConfig Config => Relay.Config;

    public override void Dispose()
    {
        Log.Written.Remove(Record);
        base.Dispose();
        Relay.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Plays frames until the condition is true. The player presses every button that leads on, unless they are only watching. Returns false
    /// if this takes more game time than given.
    /// </summary>
    protected bool Live(Func<bool> until, double seconds, bool isWatching = false)
    {
        var (end, before) = (Stage.Time.Real + seconds, m_Nowhere);
        while (!until())
        {
            if (Stage.Time.Real > end) return false;
            Step();
            if (isWatching) continue;
            // The game may go on by itself and take a button away before it is at rest, so nothing waits for the button.
            var place = m_WaysOn.Select(PlaceOf).FirstOrDefault(static place => !float.IsNaN(place.X), m_Nowhere);
            var isAtRest = Vector2.Distance(before, place) < 2;
            if (isAtRest) ClickAt(place);
            before = isAtRest ? m_Nowhere : place;
        }
        return true;
    }

    private void Record(LogLine line) => Said.Enqueue($"{Clock.GetUtcNow():HH:mm:ss.fff} {line}");
}
