using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Bridges;

namespace Quillfern.Game.Bridges;

/// <summary>Writes the steps of the game to the log, which is part of error reports.</summary>
public sealed class BreadcrumbBridge : IAPIProxy
{
    public IReadOnlyCollection<string> InterestedActions { get; } = [APIActionList.ERROR_TRACKING_BREADCRUMB];

    public void Start() { }
    public void ReportAction(string action, object?[] arguments) => Log.Info(string.Join("; ", arguments));
}
