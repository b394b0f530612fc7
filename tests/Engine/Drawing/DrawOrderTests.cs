using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Tests.Support;

namespace Quillfern.Engine.Tests.Drawing;

public sealed class DrawOrderTests
{
    private readonly Stage m_Stage = new(new HeadlessHost(Path.GetTempPath()));

    private sealed class Written(string text) : Node
    {
        protected override void Draw(Painter painter) => painter.Write(text, TextLook.Plain, 20, default, Colour.White);
    }

    private sealed class Faulty(bool isOver) : Node
    {
        protected override void Draw(Painter painter) => Fail(!isOver);
        protected override void DrawOver(Painter painter) => Fail(isOver);

        private static void Fail(bool now)
        {
            if (now) throw new InvalidOperationException("This can't be drawn.");
        }
    }

    [Fact]
    public void Higher_layers_are_drawn_last_whatever_their_parents_are()
    {
        m_Stage.Root.Add(new Node { Content = { new Written("over") { Layer = new Layer(2) }, new Written("under") } });
        m_Stage.Root.Add(new Written("between") { Layer = new Layer(1) });
        Assert.Equal(["under", "between", "over"], Draw());
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_node_that_fails_to_draw_is_reported_once_and_hidden(bool isOver)
    {
        var errors = 0;
        void Count(LogLine line) => errors += line.Level == LogLevel.Error ? 1 : 0;
        Log.Written.Add(Count);
        m_Stage.Root.Add(new Written("before"));
        m_Stage.Root.Add(new Faulty(isOver));
        m_Stage.Root.Add(new Written("after"));
        for (var i = 0; i < 3; i++) Assert.Equal(["before", "after"], Draw());
        Log.Written.Remove(Count);
        Assert.Equal(1, errors);
    }

    private IEnumerable<string> Draw()
    {
        var painter = new RecordingPainter();
        m_Stage.Step();
        m_Stage.Draw(painter);
        return painter.Written.Select(static written => written.Text);
    }
}
