using Quillfern.Engine;

namespace Quillfern.Game.Core;

/// <summary>Ends with the player it was made for.</summary>
public interface IPlayerManager;

/// <summary>The base of every manager that holds something of a player: the next one, or the same after a restart, gets a new one.</summary>
public abstract class PlayerManager<T> : Singleton<T>, IPlayerManager where T : PlayerManager<T>, new();

internal static class PlayerManager
{
    public static void EndAll()
    {
        foreach (var manager in Stage.Current.Kept.Find<Component>().Where(static manager => manager is IPlayerManager).ToArray()) manager.Node.DestroyNow();
    }
}
