using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Tests.Support;

namespace Quillfern.Engine.Tests.Ui;

/// <summary>A stage with the project's drawings, and methods that move the mouse, press and type by the same events as the system.</summary>
public abstract class UiTest : IDisposable
{
    private readonly List<LogLine> m_Errors = [];

    protected UiTest()
    {
        Log.Written.Add(Record);
        Stage = new Stage(Host);
    }

    protected HeadlessHost Host { get; } = new(Path.Combine(Project.Folder, "art"));
    protected Stage Stage { get; }

    protected T Show<T>(T node) where T : Node
    {
        Stage.Root.Add(node);
        Stage.Step();
        return node;
    }

    protected void Move(Vector2 canvas) => Post(new InputEvent(InputKind.Move, Stage.Screen.ToPixels(canvas)));

    protected void Down(Vector2 canvas, int button = 1) =>
        Post(new InputEvent(InputKind.Down, Stage.Screen.ToPixels(canvas)) { Button = button });

    protected void Up(Vector2 canvas, int button = 1) =>
        Post(new InputEvent(InputKind.Up, Stage.Screen.ToPixels(canvas)) { Button = button });

    protected void Click(float x, float y)
    {
        Down(new Vector2(x, y));
        Up(new Vector2(x, y));
    }

    protected void Click(Node node)
    {
        var middle = node.ToWorld(node.Box.Centre);
        Click(middle.X, middle.Y);
    }

    protected void Press(Key key, bool control = false, bool shift = false)
    {
        Post(new InputEvent(InputKind.KeyDown) { Key = key, Control = control, Shift = shift });
        Post(new InputEvent(InputKind.KeyUp) { Key = key });
    }

    protected void Type(string text) => Post(new InputEvent(InputKind.Text) { Text = text });
    protected void Post(InputEvent input) => Stage.Pointer.Post(input);

    protected void Wait(float seconds)
    {
        for (var left = seconds; left > 0; left -= 1 / 60f) Stage.Step();
    }

    protected void ExpectErrors(int count)
    {
        Assert.Equal(count, m_Errors.Count);
        m_Errors.Clear();
    }

    public virtual void Dispose()
    {
        Stage.Root.DestroyNow();
        Engine.Ui.Texts.Find = static _ => null;
        Log.Written.Remove(Record);
        Assert.Empty(m_Errors);
        GC.SuppressFinalize(this);
    }

    private void Record(LogLine line)
    {
        if (line.Level == LogLevel.Error) m_Errors.Add(line);
    }
}
