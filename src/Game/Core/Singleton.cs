using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Core;

/// <summary>
/// The base of every manager that lives as long as the game: one instance of each, made on first use and kept across scenes.
/// </summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    private static T? m_Instance;
    private static Stage? m_Stage;

    /// <summary>The one instance. Game thread only. While the game ends none is made any more.</summary>
    public static T Instance
    {
        get
        {
            if (HasInstance) return m_Instance!;
            if (Stage.Current.IsQuitting)
                throw new InvalidOperationException($"{typeof(T).Name} has ended already, and none is made while the game ends.");
            m_Stage = Stage.Current;
            return m_Instance = FindActive() ?? Make();
        }
    }

    /// <summary>Looks without making one.</summary>
    public static bool HasInstance => m_Instance is { IsDestroyed: false } && m_Stage == Stage.Current;

    private static T? FindActive()
    {
        var found = Stage.Current.Root.Find<T>().Where(manager => manager.IsEnabled).ToArray();
        if (found.Length > 1) Log.Error($"There are {found.Length} of {typeof(T).Name}, and there should never be more than one.");
        return found.FirstOrDefault();
    }

    private static T Make()
    {
        var manager = new T();
        // Known before its first step, so that whatever that step calls finds this one.
        m_Instance = manager;
        Stage.Current.Kept.Add(new Node { Name = "(singleton) " + typeof(T).FullName, With = { manager } });
        return manager;
    }
}
