using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;

namespace Quillfern.GameBase;

/// <summary>What the features add to the parts of the game that all of them build on. A feature that fails doesn't affect the others.</summary>
public static class Features
{
    /// <summary>The features of the running game. Set before anything of the game is shown.</summary>
    public static IReadOnlyList<Feature> All { get; set; } = [];

    /// <summary>
    /// Starts all features for a new player, after the managers of the last player have ended. A feature that fails doesn't affect the
    /// others.
    /// </summary>
    public static void Begin()
    {
        PlayerManager.EndAll();
        Each(static feature => feature.Begin());
    }

    /// <summary>Does something with each feature. If one fails, the others still get their turn.</summary>
    public static void Each(Action<Feature> work)
    {
        foreach (var feature in All) Try(feature, () => work(feature));
    }

    /// <summary>Collects what all features contribute to one part of the game.</summary>
    public static IEnumerable<T> Bring<T>(Func<Feature, IEnumerable<T>> part) => All.SelectMany(feature =>
    {
        List<T> parts = [];
        Try(feature, () => parts.AddRange(part(feature)));
        return parts;
    });

    /// <summary>Asks the features one after the other, until one of them says yes.</summary>
    public static bool Any(Func<Feature, bool> question) => All.Any(feature =>
    {
        var isTrue = false;
        Try(feature, () => isTrue = question(feature));
        return isTrue;
    });

    /// <summary>
    /// Asks another feature's manager for a value. If the manager fails, returns <paramref name="otherwise"/>, so that the player can still
    /// play.
    /// </summary>
    public static T Ask<T>(Func<T> question, T otherwise)
    {
        try
        {
            return question();
        }
        catch (Exception fault)
        {
            Log.Error("A manager fails and is passed over.", fault);
            return otherwise;
        }
    }

    private static void Try(Feature feature, Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault)
        {
            Log.Error($"{feature.GetType().Name} fails and is passed over.", fault);
        }
    }
}
