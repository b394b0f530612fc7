using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Bridges;

/// <summary>Puts what the game says of its steps into the log, from which reports of faults take it.</summary>
public sealed class BreadcrumbBridge : IAPIProxy
{
    public IReadOnlyCollection<string> InterestedActions { get; } = [APIActionList.ERROR_TRACKING_BREADCRUMB];

    public void Start() { }
    public void ReportAction(string action, object?[] arguments) => Log.Info(string.Join("; ", arguments));
}
