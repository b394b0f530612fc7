using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Core;

public sealed class LifeTests
{
    private readonly HeadlessHost m_Host = new(Path.GetTempPath());
    private readonly Stage m_Stage;
    private readonly List<string> m_Steps = [];

    public LifeTests() => m_Stage = new Stage(m_Host);

    private sealed class Witness(string name, List<string> steps) : Component, IUpdate
    {
        protected override void OnCreate() => steps.Add(name + " created");
        protected override void OnEnable() => steps.Add(name + " enabled");
        protected override void OnStart() => steps.Add(name + " started");
        public void Update() => steps.Add(name + " updated");
        protected override void OnDisable() => steps.Add(name + " disabled");
        protected override void OnDestroy() => steps.Add(name + " destroyed");
    }

    [Fact]
    public void A_component_goes_through_its_life_in_order()
    {
        var child = new Node { With = { new Witness("child", m_Steps) } };
        var node = new Node { With = { new Witness("node", m_Steps) }, Content = { child } };
        Assert.Empty(m_Steps);

        m_Stage.Root.Add(node);
        Assert.Equal(["node created", "node enabled", "child created", "child enabled"], m_Steps);

        m_Steps.Clear();
        m_Stage.Step();
        Assert.Equal(["node started", "child started", "node updated", "child updated"], m_Steps);

        m_Steps.Clear();
        child.Active = false;
        node.Destroy();
        Assert.Same(m_Stage.Root, node.Parent);
        m_Stage.Step();
        Assert.Equal(["child disabled", "node updated", "node disabled", "child destroyed", "node destroyed"], m_Steps);
        Assert.Null(node.Parent);
    }

    private sealed class Listener(Event news, List<string> steps) : Node
    {
        protected override void OnCreate() => Hear(news, () => steps.Add("heard while alive"));
        protected override void OnEnable() => Hear(news, () => steps.Add("heard while enabled"));
    }

    [Fact]
    public void Listeners_hear_events_only_while_their_component_is_alive_or_enabled()
    {
        var news = new Event();
        var listener = new Listener(news, m_Steps);
        void Expect(params string[] heard)
        {
            m_Steps.Clear();
            news.Raise();
            Assert.Equal(heard, m_Steps);
        }

        m_Stage.Root.Add(listener);
        Expect("heard while alive", "heard while enabled");
        listener.Active = false;
        Expect("heard while alive");
        listener.Active = true;
        Expect("heard while alive", "heard while enabled");
        listener.DestroyNow();
        Expect();
        Assert.False(news.IsHeard);
    }

    private sealed class Forgetful : Node
    {
        public int Heard { get; private set; }
        public void Count() => Heard++;
    }

    [Fact]
    public void A_listener_that_outlives_its_node_is_reported()
    {
        var (news, errors) = (new Event(), new List<string>());
        var listener = new Forgetful();
        m_Stage.Root.Add(listener);
        news.Add(listener.Count);
        Log.Written.Add(Record);
        news.Raise();
        Assert.Empty(errors);
        listener.DestroyNow();
        news.Raise();
        Log.Written.Remove(Record);
        Assert.Contains("Forgetful.Count", Assert.Single(errors), StringComparison.Ordinal);

        void Record(LogLine line) => errors.Add(line.Text);
    }

    private sealed class Closed(List<string> steps) : Node, IUpdate
    {
        protected override void OnCreate() => Active = false;
        protected override void OnEnable() => steps.Add("enabled");
        public void Update() => steps.Add("updated");
    }

    [Fact]
    public void A_component_that_deactivates_itself_at_creation_is_updated_only_after_activation()
    {
        var closed = new Closed(m_Steps);
        m_Stage.Root.Add(closed);
        m_Stage.Step();
        Assert.Empty(m_Steps);
        closed.Active = true;
        m_Stage.Step();
        Assert.Equal(["enabled", "updated"], m_Steps);
    }

    [Fact]
    public void Anchors_place_a_node_in_whatever_its_parent_becomes()
    {
        var corner = new Node { Anchor = Anchors.TopRight, Position = new Vector2(-24, -24), Size = new Vector2(100, 50) };
        var filling = new Node { Stretch = new Edges(10, 20, 30, 40) };
        m_Stage.Root.Add(corner);
        m_Stage.Root.Add(filling);

        m_Stage.Resize(2560, 1080);

        Assert.Equal(new Vector2(1256, 516), corner.WorldPosition);
        Assert.Equal(new Vector2(2520, 1020), filling.Extent);
        Assert.Equal(new Vector2(-10, 10), filling.WorldPosition);
    }

    [Fact]
    public void A_routine_waits_in_game_time_and_ends_with_its_node()
    {
        var node = new Node();
        m_Stage.Root.Add(node);
        var count = 0;
        node.Run(Count());
        m_Stage.Step(0.1f);
        Assert.Equal(1, count);
        m_Stage.Time.Scale = 0;
        for (var i = 0; i < 30; i++) m_Stage.Step(0.1f);
        Assert.Equal(1, count);
        m_Stage.Time.Scale = 1;
        for (var i = 0; i < 10; i++) m_Stage.Step(0.11f);
        Assert.Equal(2, count);
        node.Active = false;
        node.Active = true;
        for (var i = 0; i < 30; i++) m_Stage.Step(0.1f);
        Assert.Equal(2, count);

        System.Collections.IEnumerator Count()
        {
            while (true)
            {
                count++;
                yield return new Seconds(1);
            }
        }
    }

    [Fact]
    public void Awaited_work_goes_on_in_the_frame_of_the_game_thread()
    {
        var done = false;
        using var held = new ManualResetEventSlim();
        m_Stage.Thread.Post(() => _ = Go());
        m_Stage.Step();
        held.Set();
        Thread.Sleep(50);
        Assert.False(done);
        for (var i = 0; i < 4000 && !done; i++)
        {
            Thread.Sleep(5);
            m_Stage.Step();
        }
        Assert.True(done);

        async Task Go()
        {
            await Task.Run(held.Wait);
            done = true;
        }
    }

    /// <summary>Some waits search everything on the screen several times a second.</summary>
    [Fact]
    public void Search_goes_from_top_to_bottom_and_needs_little_memory()
    {
        var (first, second) = (new Label("first", TextLook.Plain, 20), new Label("second", TextLook.Plain, 20));
        var screen = new Node { new Node { new Node { first }, new Node() }, second };
        Assert.Equal([first, second], screen.Find<Label>());

        for (var i = 0; i < 1_000; i++) second.Add(new Node { new Node() });
        Assert.Equal(2, screen.Find<Label>().Count());
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Equal(2, screen.Find<Label>().Count());
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50_000);
    }

    [Fact]
    public void A_failing_listener_stops_neither_scene_changes_nor_resizing_nor_quitting()
    {
        var errors = 0;
        void Count(LogLine line) => errors += line.Level == LogLevel.Error ? 1 : 0;
        Log.Written.Add(Count);
        m_Stage.Scenes.Loaded.Add(static _ => throw new IOException("The disk is full."));
        m_Stage.Scenes.Loaded.Add(m_Steps.Add);
        m_Stage.Screen.Resized.Add(static () => throw new IOException("The disk is full."));
        m_Stage.Screen.Resized.Add(() => m_Steps.Add("resized"));
        m_Stage.Quitting.Add(static () => throw new IOException("The disk is full."));
        m_Stage.BeforeQuitting += static () => throw new IOException("The disk is full.");
        m_Stage.BeforeQuitting += () =>
        {
            m_Steps.Add("seat given back");
            return Task.CompletedTask;
        };

        m_Stage.Scenes.Register(new Scene("village", static () => new Node()));
        m_Stage.Scenes.Load("village");
        for (var i = 0; i < 3; i++) m_Stage.Step();
        m_Stage.Resize(1280, 720);
        m_Stage.Quit();

        Log.Written.Remove(Count);
        Assert.Equal(["village", "resized", "seat given back"], m_Steps);
        Assert.True(m_Host.HasQuit);
        Assert.Equal(4, errors);
    }
}
