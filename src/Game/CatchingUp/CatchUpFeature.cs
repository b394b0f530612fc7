using Quillfern.Game.Notices;
using Quillfern.GameBase;

namespace Quillfern.Game.CatchingUp;

/// <summary>
/// Catches up on what has changed while the game was cut off, and when a new day begins. Greets players who are led back to their tables.
/// </summary>
public sealed class CatchUpFeature : Feature
{
    public override void Begin()
    {
        _ = CatchUpManager.Instance;
        _ = NewDay.Instance;
        _ = WelcomeBack.Instance;
        NotificationManager.Instance.IsRestartNear = static () => NewDay.Instance.IsNext;
    }
}
