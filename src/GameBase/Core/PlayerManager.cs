using Quillfern.Engine;

namespace Quillfern.GameBase.Core;

/// <summary>Marks a manager that belongs to one player and ends when they log out or the game restarts.</summary>
public interface IPlayerManager;

/// <summary>
/// The base of managers that hold a player's data. After a log-out or restart a new instance is created, even if the same player logs in
/// again.
/// </summary>
public abstract class PlayerManager<T> : Singleton<T>, IPlayerManager where T : PlayerManager<T>, new();

public static class PlayerManager
{
    public static void EndAll()
    {
        foreach (var manager in Stage.Current.Kept.Find<Component>().Where(static manager => manager is IPlayerManager).ToArray()) manager.Node.DestroyNow();
    }
}
