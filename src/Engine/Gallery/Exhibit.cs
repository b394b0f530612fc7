namespace Quillfern.Engine.Gallery;

/// <summary>
/// A part of the screen with sample data, for the gallery and the tests. <paramref name="Build"/> makes the node; for each state, a new
/// node is made.
/// </summary>
public sealed record Exhibit(string Name, Func<Node> Build, params ExhibitState[] States);

public sealed record ExhibitState(string Name, Action<Node> Show);

/// <summary>
/// Runs a step when the node starts. The states of an exhibit are applied before its node is active, so they use this for steps that need
/// an active node.
/// </summary>
public sealed class RunOnStart(Action step) : Component
{
    protected override void OnStart() => step();
}
