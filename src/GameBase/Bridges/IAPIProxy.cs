namespace Quillfern.GameBase.Bridges;

/// <summary>Connects the game to one outside service.</summary>
public interface IAPIProxy
{
    /// <summary>The actions that are reported to this service, as names from <see cref="APIActionList"/>.</summary>
    IReadOnlyCollection<string> InterestedActions { get; }

    void Start();
    void ReportAction(string action, object?[] arguments);
}
