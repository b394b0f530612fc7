using System.Numerics;
using Quillfern.Engine.Puppets;

namespace Quillfern.Engine.Tests.Puppets;

/// <summary>Tests a figure with so few bones that each expected position is easy to work out.</summary>
public sealed class PuppetTests : IDisposable
{
    private const string BUILD = """
        {
          "bones": { "body": {"at": [0, -100]}, "arm": {"parent": "body", "at": [50, 0], "mirror": true},
                     "tail": {"parent": "body", "spring": {"tip": [0, 100], "limit": 40}} },
          "slots": { "body": {"picture": "calm"}, "arm": {"picture": "paw", "front": true} },
          "pictures": { "calm": [10, 10], "glad": [10, 10], "blink": [10, 10], "paw": [5, 5], "glove": [5, 5] },
          "skins": { "winter": {"paw": "glove"} },
          "points": { "body": {"bone": "body"}, "hand": {"bone": "arm", "at": [0, 40]}, "tail": {"bone": "tail", "at": [0, 100]} },
          "controls": { "side": {"body": {"x": 100}} }
        }
        """;

    private const string ANIMATIONS = """
        {
          "walk": { "length": 1, "loop": true, "blend": 0.6, "keys": {
            "body": {"x": "0 0, 0.25 10, 0.75 -10, 1 0"}, "arm": {"like": "body 0.25 2"} }, "events": "0 step, 0.5 step" },
          "rise": { "length": 1, "blend": 0.2, "keys": { "body": {"y": "0 0, 0.5 -50, 1 -50", "picture": "0 glad"} }, "events": "1 up" },
          "wait": { "length": 3, "loop": 1, "keys": { "body": {"y": "0 0, 1 -10 linear, 3 -30 linear"} }, "events": "0.5 once, 2 again" },
          "bow": { "length": 0.5, "next": "walk", "keys": {} },
          "blink": { "length": 1, "track": 1, "keys": { "body": {"picture": "0 blink?, 0.5 -"} } }
        }
        """;

    private readonly DirectoryInfo m_Folder = Directory.CreateTempSubdirectory("quillfern-");
    private readonly Puppet m_Puppet;
    private readonly List<string> m_Events = new(100);

    public PuppetTests()
    {
        File.WriteAllText(Path.Combine(m_Folder.FullName, "puppet.json"), BUILD);
        File.WriteAllText(Path.Combine(m_Folder.FullName, "animations.json"), ANIMATIONS);
        m_Puppet = new Puppet(PuppetModel.Load(m_Folder.Parent?.FullName ?? "", m_Folder.Name));
        m_Puppet.Happened += m_Events.Add;
    }

    public void Dispose() => m_Folder.Delete(recursive: true);

    private Vector2 Body => m_Puppet.Point("body");

    [Fact]
    public void Keys_lead_softly_through_their_values_and_loops_close_without_a_stop()
    {
        m_Puppet.Play("walk");
        var last = Body.X;
        for (var time = 0.01f; time < 3; time += 0.01f)
        {
            m_Puppet.Step(0.01f);
            Assert.InRange(Body.X, -10.001f, 10.001f);
            // The bone passes 0 at full speed, even where the animation starts again.
            if (Math.Abs(Body.X) < 0.5f) Assert.True(Math.Abs(Body.X - last) > 0.3f, $"It stops at {time}.");
            last = Body.X;
        }
    }

    [Fact]
    public void A_bone_can_copy_another_ones_movement_delayed_scaled_and_mirrored()
    {
        m_Puppet.Play("walk");
        m_Puppet.Step(3.5f);
        // The body is back at 0, while the mirrored arm does what the body did a quarter of a second ago.
        Assert.Equal(0, Body.X, 0.01f);
        Assert.Equal(50 - 20, m_Puppet.Point("hand").X, 0.01f);
    }

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.33f)]
    [InlineData(4)]
    public void Every_animation_event_is_raised_exactly_once_at_any_frame_rate(float frame)
    {
        m_Puppet.Play("wait");
        for (var time = 0f; time < 3.89f; time += frame) m_Puppet.Step(Math.Min(frame, 3.9f - time));
        Assert.Equal(["once", "again"], m_Events);
        m_Events.Clear();
        m_Puppet.Play("walk");
        for (var time = 0f; time < 3.89f; time += frame) m_Puppet.Step(Math.Min(frame, 3.9f - time));
        Assert.Equal(8, m_Events.Count);
    }

    [Fact]
    public void A_queued_animation_lets_a_loop_finish_its_round()
    {
        var (rounds, walk) = (0, m_Puppet.Play("walk"));
        walk.Completed += () => rounds++;
        m_Puppet.Step(1.2f);
        var rise = m_Puppet.Queue("rise");
        m_Puppet.Step(0.7f);
        Assert.False(walk.IsOver);
        m_Puppet.Step(0.2f);
        Assert.True(walk.IsOver);
        Assert.False(rise.IsOver);
        m_Puppet.Step(1);
        Assert.True(rise.IsOver);
        Assert.Equal((2, "up"), (rounds, m_Events[^1]));
        m_Puppet.Step(5);
        Assert.Equal(-150, Body.Y, 0.01f);
    }

    [Fact]
    public void The_next_animation_begins_by_itself_unless_another_one_is_queued()
    {
        m_Puppet.Play("bow");
        m_Puppet.Step(0.75f);
        Assert.Equal(10, Body.X, 0.5f);
        m_Puppet.Play("bow");
        var rise = m_Puppet.Queue("rise", speed: 2);
        m_Puppet.Step(1.01f);
        Assert.True(rise.IsOver);
    }

    [Fact]
    public void An_animation_cut_short_goes_over_into_the_next_without_a_leap()
    {
        m_Puppet.Play("rise");
        for (var i = 0; i < 15; i++) m_Puppet.Step(1 / 60f);
        var (before, speed) = (Body.Y, 0f);
        m_Puppet.Step(1 / 60f);
        (before, speed) = (Body.Y, Body.Y - before);
        m_Puppet.Play("walk");
        m_Puppet.Step(1 / 60f);
        Assert.Equal(speed, Body.Y - before, 1f);
        m_Puppet.Step(2);
        Assert.Equal(-100, Body.Y, 0.01f);
    }

    [Fact]
    public void A_spring_lags_behind_and_comes_to_rest_where_the_bone_points()
    {
        m_Puppet["side"] = 1;
        m_Puppet.Step(1 / 60f);
        Assert.Equal(100, Body.X);
        Assert.True(m_Puppet.Point("tail").X < 60);
        m_Puppet.Step(10);
        Assert.Equal(new Vector2(100, 0), m_Puppet.Point("tail"), (a, b) => Vector2.Distance(a, b) < 0.1f);
    }

    [Fact]
    public void A_player_of_many_tracks_allocates_nothing_per_frame()
    {
        m_Puppet.Play("walk");
        m_Puppet.Play("blink", loop: true);
        for (var i = 0; i < 200; i++) m_Puppet.Step(1 / 60f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 200; i++) m_Puppet.Step(1 / 60f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
