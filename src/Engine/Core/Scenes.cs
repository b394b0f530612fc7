using System.Collections;

namespace Quillfern.Engine;

/// <summary>A named scene: how to build it, and the pictures to prepare before it is shown.</summary>
public sealed record Scene(string Name, Func<Node> Build, params string[] Pictures)
{
    /// <summary>Whether the scene has everything that it shows. Null if it is complete as soon as it has been built.</summary>
    public Func<bool>? IsComplete { get; init; }
}

/// <summary>
/// Shows one scene at a time, and loads the next one over several frames. Nodes under <see cref="Stage.Kept"/> stay when the scene changes.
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

    /// <summary>Whether the current scene has everything that it shows.</summary>
    public bool IsComplete => m_Known.GetValueOrDefault(Current)?.IsComplete?.Invoke() != false;

    /// <summary>Raised with the name of the scene after each load.</summary>
    public readonly Event<string> Loaded = new();

    public void Register(Scene scene) => m_Known[scene.Name] = scene;

    /// <summary>
    /// Asks the host to prepare the pictures of a scene that will soon be needed. Pictures that are on the screen now are prepared first.
    /// </summary>
    public void Prepare(string name) => _ = m_Stage.Host.Prepare(Find(name).Pictures, isForLater: true);

    /// <summary>Begins to load a scene, and gives up any other load that is under way.</summary>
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
