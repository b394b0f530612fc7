namespace Quillfern.Game.Bridges;

/// <summary>The bridge to one outside service.</summary>
public interface IAPIProxy
{
    /// <summary>Names of <see cref="APIActionList"/>.</summary>
    IReadOnlyCollection<string> InterestedActions { get; }

    void Start();
    void ReportAction(string action, object?[] arguments);
}
