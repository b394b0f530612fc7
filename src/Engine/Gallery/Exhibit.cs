namespace Quillfern.Engine.Gallery;

/// <summary>
/// A visible thing with sample data, for the gallery and the tests. <paramref name="Build"/> makes the node; each state changes a fresh one.
/// </summary>
public sealed record Exhibit(string Name, Func<Node> Build, params ExhibitState[] States);

public sealed record ExhibitState(string Name, Action<Node> Show);

/// <summary>States are set before an exhibit is alive; what needs it alive is done by this.</summary>
public sealed class RunOnStart(Action step) : Component
{
    protected override void OnStart() => step();
}
