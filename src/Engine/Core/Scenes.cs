using System.Collections;

namespace Quillfern.Engine;

/// <summary>A named scene: how to build it, and the pictures that must be ready before it shows.</summary>
public sealed record Scene(string Name, Func<Node> Build, params string[] Pictures);

/// <summary>
/// One scene at a time, loaded over several frames; nodes under <see cref="Stage.Kept"/> outlive the change.
/// </summary>
public sealed class Scenes
{
    private const float LONGEST_WAIT_FOR_PICTURES = 8;

    private readonly Dictionary<string, Scene> m_Known = [];
    private readonly Stage m_Stage;
    private Routine? m_Loading;

    internal Scenes(Stage stage) => m_Stage = stage;

    public string Current { get; private set; } = "";

    /// <summary>The name of the scene that is being loaded, or null.</summary>
    public string? Coming { get; private set; }

    public Node? Root { get; private set; }

    /// <summary>Called with the name after each load. A faulty listener doesn't stop the others.</summary>
    public readonly Event<string> Loaded = new();

    public void Register(Scene scene) => m_Known[scene.Name] = scene;

    /// <summary>Has the pictures of a scene made that will be wanted soon, after all that is on the screen.</summary>
    public void Prepare(string name) => _ = m_Stage.Host.Prepare(Find(name).Pictures, isForLater: true);

    /// <summary>Begins to load a scene. A load that is under way is given up for it.</summary>
    public void Load(string name)
    {
        var scene = Find(name);
        m_Loading?.Stop();
        Coming = name;
        m_Loading = m_Stage.Kept.Run(Change(scene));
    }

    private Scene Find(string name) =>
        m_Known.GetValueOrDefault(name) ?? throw new ArgumentException($"There is no scene {name}.", nameof(name));

    private IEnumerator Change(Scene scene)
    {
        yield return null;
        var prepared = m_Stage.Host.Prepare(scene.Pictures);
        var latest = m_Stage.Time.Real + LONGEST_WAIT_FOR_PICTURES;
        while (!prepared.IsCompleted && m_Stage.Time.Real < latest) yield return null;
        Show(scene);
    }

    private void Show(Scene scene)
    {
        Root?.DestroyNow();
        Root = scene.Build();
        Root.Name = scene.Name;
        Root.Stretch = default;
        Current = scene.Name;
        Coming = null;
        m_Stage.Root.Insert(0, Root);
        Loaded.Raise(scene.Name);
    }
}
