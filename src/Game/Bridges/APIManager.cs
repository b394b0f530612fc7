using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;

namespace Quillfern.Game.Bridges;

/// <summary>
/// Features report what happened here, by name; every bridge that is interested hears of it, in the order in which the bridges were added.
/// A bridge that fails harms neither the feature nor the other bridges.
/// </summary>
public sealed class APIManager : Singleton<APIManager>
{
    private readonly List<(Func<IAPIProxy> Make, BuildPlatform[] Platforms)> m_ApisToInit = [];
    private readonly List<IAPIProxy> m_ApiList = [];

    /// <summary>Names a bridge and the platforms on which it runs. To be called before <see cref="Init"/>.</summary>
    public void AddAPIProxy(Func<IAPIProxy> make, params BuildPlatform[] platforms) => m_ApisToInit.Add((make, platforms));

    /// <summary>Starts the bridges of this platform, once.</summary>
    public void Init(BuildPlatform platform)
    {
        foreach (var (make, platforms) in m_ApisToInit)
            if (platforms.Contains(platform)) Guard("starting a proxy", () => Start(make()));
        m_ApisToInit.Clear();
    }

    /// <summary>Notes what the game does, for reports of faults.</summary>
    public static void LeaveBreadcrumb(string text)
    {
        // Also called while the game ends, when no manager is made any more.
        if (HasInstance) Instance.ReportAPIAction(APIActionList.ERROR_TRACKING_BREADCRUMB, text);
    }

    public void ReportAPIAction(string action, params object?[] arguments)
    {
        foreach (var api in m_ApiList.ToArray())
            if (api.InterestedActions.Contains(action)) Guard($"reporting to proxy {api}", () => api.ReportAction(action, arguments));
    }

    protected override void OnDestroy()
    {
        foreach (var api in m_ApiList) Guard($"disposing proxy {api}", () => (api as IDisposable)?.Dispose());
        m_ApiList.Clear();
    }

    private void Start(IAPIProxy api)
    {
        // Added first: a bridge may hear of its own start.
        m_ApiList.Add(api);
        api.Start();
        LeaveBreadcrumb($"APIManager; Init; Start proxy: {api.GetType().Name}, proxy.InstanceId: {m_ApiList.Count}");
    }

    private static void Guard(string doing, Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Log.Error($"[APIManager] Error {doing}: {fault.Message}", fault);
        }
    }
}
