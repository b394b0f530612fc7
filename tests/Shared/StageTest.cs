using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game;
using Quillfern.Game.Gallery;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;

namespace Quillfern.Shared;

/// <summary>
/// Makes a new stage for each test. A logged error fails the test, unless the test removes it by <see cref="Expect"/> or
/// <see cref="Forgive"/>.
/// </summary>
public abstract class StageTest : IDisposable
{
    /// <summary>The folder of finished sounds. All games of a test run share it, and it is kept for the next run.</summary>
    private static readonly string m_Sounds = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "kept", "sounds")).FullName;

    private readonly List<LogLine> m_Errors = [];

    protected StageTest()
    {
        Log.Written.Add(Record);
        GameFeatures.Join();
        Clock = new TestClock(ServerDay.Start);
        Host = new HeadlessHost(ArtFolder) { Time = Clock };
        if (!OperatingSystem.IsWindows()) Directory.CreateSymbolicLink(Path.Combine(Host.DataFolder, "sounds"), m_Sounds);
        Stage = new Stage(Host);
    }

    /// <summary>The folder of the project's drawings.</summary>
    public static string ArtFolder { get; } = FindArt();

    /// <summary>The time of the game and of everything that it talks to. Only frames move it.</summary>
    protected TestClock Clock { get; }

    protected HeadlessHost Host { get; private set; }
    protected Stage Stage { get; private set; }

    /// <summary>Ends the program and starts it again, with the same player's folder or on a computer that has never seen the player.</summary>
    protected void StartAnew(bool elsewhere = false)
    {
        Stage.Quit();
        Until(() => Stage.IsQuitting, "the end of the game", 5);
        if (elsewhere)
            foreach (var file in Directory.GetFiles(Host.DataFolder)) File.Delete(file);
        Host = new HeadlessHost(ArtFolder, Host.DataFolder) { Time = Clock };
        Stage = new Stage(Host);
    }

    /// <summary>Shows an exhibit of the gallery, in one of its states if one is given.</summary>
    protected Node ShowExhibit(string name, string? state = null)
    {
        var node = ExhibitOf(name).Build();
        if (state is not null) ShowState(node, name, state);
        Stage.Root.Add(node);
        return node;
    }

    /// <summary>Lets a state of an exhibit follow on a node that is shown already.</summary>
    protected static void ShowState(Node node, string exhibit, string state) => ExhibitOf(exhibit).States.Single(one => one.Name == state).Show(node);

    private static Exhibit ExhibitOf(string name) => Exhibits.All.Single(one => one.Name == name);

    /// <summary>Plays the next frame, after everything that was due before it is done.</summary>
    protected virtual void Step()
    {
        Clock.PassFrame();
        Stage.Step();
    }

    protected void Wait(float seconds)
    {
        for (var left = seconds; left > 0; left -= 1 / 60f) Step();
    }

    /// <summary>Whether the game is waiting for an answer of the server.</summary>
    protected static bool IsAsking => ExternalCommunicationManager.HasInstance && ExternalCommunicationManager.Instance.IsBusy;

    protected void Key(Key key)
    {
        Stage.Pointer.Post(new InputEvent(InputKind.KeyDown) { Key = key });
        Stage.Pointer.Post(new InputEvent(InputKind.KeyUp) { Key = key });
        Step();
    }

    /// <summary>Runs the action as the answer to a key, so that the player has asked for the popups which it opens.</summary>
    protected void ByKey(Action action)
    {
        Stage.Keyboard.Unanswered.Add(Answer);
        Key(Engine.Input.Key.V);
        Stage.Keyboard.Unanswered.Remove(Answer);

        void Answer(InputEvent key) => action();
    }

    /// <param name="place">In pixels.</param>
    protected void ClickAt(Vector2 place)
    {
        foreach (var kind in (ReadOnlySpan<InputKind>)[InputKind.Move, InputKind.Down, InputKind.Up])
        {
            Stage.Pointer.Post(new InputEvent(kind, place) { Button = 1 });
            Step();
        }
    }

    /// <summary>Plays frames until the condition is true. Fails if that takes more game time than given.</summary>
    protected void Until(Func<bool> condition, float seconds = 5) => Until(condition, "it", seconds);

    protected void Until(Func<bool> condition, string what, float seconds)
    {
        // A test begins outside the game's context, and what it starts there would go on in other threads. Each frame changes to the game's
        // context, but there is no frame if the condition is true already.
        SynchronizationContext.SetSynchronizationContext(Stage.Thread);
        for (var end = Stage.Time.Real + seconds; !condition(); Step())
            Assert.True(Stage.Time.Real < end,
                $"Waited {seconds:0} s in vain for {what}. {InSight} Errors: {string.Join(", ", m_Errors.Select(line => line.Text))}");
    }

    /// <summary>Describes the screen for the message of a failed test.</summary>
    private string InSight => $"Popup: {PopupManager.Instance.TopInSight?.GetType().Name ?? "none"}. Texts: {string.Join(" | ",
        Stage.Root.Find<Label>().Where(label => label.IsActiveInTree && label.Shown.Length > 0).Select(label => label.Shown)
            .TakeLast(20))}. Buttons: {string.Join(" | ",
        Stage.Root.Find<Pressable>().Where(button => button is { IsActiveInTree: true, AnswersInput: true }).Select(button => button.Name).TakeLast(30))}.";

    /// <summary>Fails unless exactly this many errors have been logged since the last call. Then clears them.</summary>
    protected void Expect(int errors)
    {
        Assert.Equal(errors, m_Errors.Count);
        m_Errors.Clear();
    }

    /// <summary>Removes logged errors that the test has caused on purpose.</summary>
    protected void Forgive(Predicate<LogLine> expected)
    {
        lock (m_Errors) m_Errors.RemoveAll(expected);
    }

    public virtual void Dispose()
    {
        // The test may have made another stage.
        Engine.Stage.Current.Root.DestroyNow();
        // The clock of the next test would take work that still goes on, such as making music, for a thread that never ends.
        Clock.Settle();
        Log.Written.Remove(Record);
        Clean(Host.DataFolder);
        Assert.Empty(m_Errors);
        GC.SuppressFinalize(this);
    }

    private static void Clean(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException)
        {
            // A sound was still being written there. The folder is deleted again when the process ends.
        }
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        };
    }

    private void Record(LogLine line)
    {
        if (line.Level != LogLevel.Error) return;
        lock (m_Errors) m_Errors.Add(line);
    }

    private static string FindArt()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Quillfern.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The project's folder is not above the tests.");
        return Path.Combine(folder, "art");
    }
}
