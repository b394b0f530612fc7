using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.GameBase.Bridges;

/// <summary>
/// Passes the actions that features report on to the bridges of outside services. Each bridge only gets the actions that it has named. If a
/// bridge fails, the feature and the other bridges aren't affected.
/// </summary>
public sealed class APIManager : Singleton<APIManager>
{
    private readonly List<(Func<IAPIProxy> Make, BuildPlatform[] Platforms)> m_ApisToInit = [];
    private readonly List<IAPIProxy> m_ApiList = [];

    /// <summary>Registers a bridge and the platforms on which it runs. Must be called before <see cref="Init"/>.</summary>
    public void AddAPIProxy(Func<IAPIProxy> make, params BuildPlatform[] platforms) => m_ApisToInit.Add((make, platforms));

    /// <summary>Starts the bridges of this platform, once.</summary>
    public void Init(BuildPlatform platform)
    {
        foreach (var (make, platforms) in m_ApisToInit)
            if (platforms.Contains(platform)) Guard("starting a proxy", () => Start(make()));
        m_ApisToInit.Clear();
    }

    /// <summary>Records a step of the game for error reports.</summary>
    public static void LeaveBreadcrumb(string text)
    {
        // This may be called while the game ends, when no manager can be created any more.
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
        // The bridge is added before it starts, since it may be interested in the report of its own start.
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
