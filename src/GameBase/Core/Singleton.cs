using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.GameBase.Core;

/// <summary>The base of managers. There is one instance of each, created at its first use and kept across scenes.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    private static T? m_Instance;
    private static Stage? m_Stage;

    /// <summary>
    /// The only instance, created if necessary. Use it only on the game thread. No new instance is created while the game quits.
    /// </summary>
    public static T Instance
    {
        get
        {
            if (HasInstance) return m_Instance!;
            if (Stage.Current.IsQuitting)
                throw new InvalidOperationException($"{typeof(T).Name} has already ended, and no new one is created while the game ends.");
            m_Stage = Stage.Current;
            return m_Instance = FindActive() ?? Make();
        }
    }

    /// <summary>Whether there is an instance. Doesn't create one.</summary>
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
        // The instance is stored before it is added to the tree, since adding it runs OnCreate, and code called there may already ask for
        // the instance.
        m_Instance = manager;
        Stage.Current.Kept.Add(new Node { Name = "(singleton) " + typeof(T).FullName, With = { manager } });
        return manager;
    }
}
