namespace Quillfern.Engine.Gallery;

/// <summary>
/// A part of the screen with sample data, for the gallery and the tests. <paramref name="Build"/> makes the node; each state is applied to
/// a new one.
/// </summary>
public sealed record Exhibit(string Name, Func<Node> Build, params ExhibitState[] States);

public sealed record ExhibitState(string Name, Action<Node> Show);

/// <summary>
/// Runs a step when the node starts. Exhibits need it for states that only an active node can have, since states are applied before that.
/// </summary>
public sealed class RunOnStart(Action step) : Component
{
    protected override void OnStart() => step();
}
