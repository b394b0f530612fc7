using Quillfern.Engine;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Core.Player;

/// <summary>Counts the player's sessions. A log-in within the hour belongs to the session that runs.</summary>
public sealed class SessionInfo : Singleton<SessionInfo>
{
    private const int LONGEST_SESSION = 3600;
    private const string SESSION_COUNT = "SessionCount";
    private const string INSTALL_TIME = "InstallTime";

    private double? m_SessionStartTime;

    public int SessionCount => SaveAndLoadProxy.Instance.LoadInt(SESSION_COUNT);

    /// <summary>When the player's first session on this device began, in seconds since 1970.</summary>
    public long InstallTime => SaveAndLoadProxy.Instance.LoadLong(INSTALL_TIME);

    protected override void OnCreate() => GameEvents.OnLoginSuccessful += CountSession;
    protected override void OnDestroy() => GameEvents.OnLoginSuccessful -= CountSession;

    private void CountSession()
    {
        var now = Stage.Current.Time.Real;
        if (now - m_SessionStartTime <= LONGEST_SESSION) return;
        m_SessionStartTime = now;
        var store = SaveAndLoadProxy.Instance;
        if (SessionCount == 0) store.SaveLong(INSTALL_TIME, DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        store.SaveInt(SESSION_COUNT, SessionCount + 1);
    }
}
