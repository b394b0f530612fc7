using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine.Tests.Motion;

public sealed class TweenTests
{
    private readonly Stage m_Stage = new(new HeadlessHost(Path.GetTempPath()));
    private readonly List<string> m_Calls = [];
    private readonly Node m_Node = new();

    public TweenTests() => m_Stage.Root.Add(m_Node);

    private void Step(float seconds) => m_Stage.Tweens.Step(seconds, seconds);
    private Action Record(string call) => () => m_Calls.Add(call);

    [Fact]
    public void Starts_after_its_delay_from_the_value_at_that_time()
    {
        m_Node.TweenX(100, 1, Ease.Linear).Delay(1).OnStart(Record("start")).OnUpdate(Record("update")).OnComplete(Record("complete"));
        Step(0.5f);
        m_Node.X = 50;
        Assert.Empty(m_Calls);
        Step(1);
        Assert.Equal(75, m_Node.X, 0.01f);
        Step(1);
        Step(1);
        Assert.Equal(100, m_Node.X);
        Assert.Equal(["start", "update", "update", "complete"], m_Calls);
    }

    [Theory]
    [InlineData(Rounds.Restart, 5, 100)]
    [InlineData(Rounds.Yoyo, 5, 0)]
    [InlineData(Rounds.Incremental, 105, 200)]
    public void Repeats_in_three_ways(Rounds kind, float soonInSecondRound, float end)
    {
        m_Node.TweenX(100, 1, Ease.Linear).Repeat(2, kind);
        Step(1.05f);
        Assert.Equal(kind == Rounds.Yoyo ? 100 - soonInSecondRound : soonInSecondRound, m_Node.X, 0.01f);
        Step(5);
        Assert.Equal(end, m_Node.X);
        Assert.False(Tween.Runs(m_Node));
    }

    [Fact]
    public void Completing_jumps_to_the_end_and_reports_while_killing_leaves_all_as_it_is()
    {
        m_Node.TweenX(100, 1).Id("one").OnComplete(Record("x"));
        m_Node.TweenY(100, 1, Ease.Linear).Id("other").OnComplete(Record("y")).OnKill(Record("y killed"));
        m_Node.TweenRotation(360, 1, Ease.Linear).Forever(Rounds.Incremental).OnKill(Record("turn killed"));
        Step(0.5f);

        Tween.Complete("on" + "e");
        Tween.Kill("other");
        Assert.Equal(new Vector2(100, 50), m_Node.Position);
        Assert.Equal(["x", "y killed"], m_Calls);

        Step(2);
        Assert.Equal(2.5f * 360, m_Node.Rotation, 0.1f);
        Tween.Complete(m_Node);
        Assert.Equal("turn killed", m_Calls[^1]);
        Assert.Equal(2.5f * 360, m_Node.Rotation, 0.1f);
    }

    [Fact]
    public void Callbacks_may_stop_complete_and_start_tweens_even_their_own()
    {
        Tween? own = null;
        own = m_Node.TweenX(100, 1, Ease.Linear).OnUpdate(() => own!.Complete()).OnComplete(() =>
        {
            m_Calls.Add("x");
            Tween.Kill(m_Node);
            m_Node.TweenX(0, 0).OnComplete(Record("back"));
        });
        m_Node.TweenY(100, 1, Ease.Linear).OnComplete(Record("y"));
        Step(0.5f);

        Assert.Equal(["x", "back"], m_Calls);
        Assert.Equal(Vector2.Zero, m_Node.Position);
    }

    [Fact]
    public void A_faulty_callback_stops_no_other_tween()
    {
        m_Node.TweenX(10, 0).OnComplete(() => throw new InvalidOperationException());
        Tween.Between(0f, 1f, 1, _ => throw new InvalidOperationException()).OnKill(Record("killed"));
        m_Node.TweenY(10, 0);
        Step(0);
        Assert.Equal(new Vector2(10, 10), m_Node.Position);
        Assert.Equal(["killed"], m_Calls);
    }

    [Fact]
    public void A_tween_of_length_0_is_complete_before_the_next_drawn_frame()
    {
        m_Stage.Thread.Post(() => m_Node.TweenX(7, 0));
        m_Stage.Step();
        Assert.Equal(7, m_Node.X);
    }

    [Fact]
    public void Game_time_can_stand_still_while_unscaled_tweens_run()
    {
        m_Node.TweenX(100, 1, Ease.Linear);
        m_Node.TweenY(100, 1, Ease.Linear).Unscaled();
        m_Stage.Time.Scale = 0;
        m_Stage.Step(0.5f);
        Assert.Equal(new Vector2(0, 50), m_Node.Position);
    }

    [Fact]
    public void Pauses_by_id()
    {
        m_Node.TweenX(100, 1, Ease.Linear).Id(7L);
        Tween.Pause(7L);
        Step(0.5f);
        Assert.Equal(0, m_Node.X);
        Assert.True(Tween.Runs(7L));
        Tween.Resume(7L);
        Step(0.5f);
        Assert.Equal(50, m_Node.X);
    }

    [Fact]
    public void Replaces_earlier_tweens_of_the_same_property_only_if_asked_to()
    {
        var first = m_Node.TweenX(100, 1);
        var other = new Node().TweenX(100, 1);
        var y = m_Node.TweenY(100, 1);
        var second = m_Node.TweenX(50, 1);
        Assert.False(first.IsOver);
        m_Node.TweenX(0, 1).Replacing();
        Assert.True(first.IsKilled && second.IsKilled);
        Assert.False(other.IsOver || y.IsOver);
    }

    [Fact]
    public async Task Ends_with_its_target()
    {
        m_Node.TweenX(100, 1).OnComplete(Record("complete"));
        var waiting = m_Node.TweenX(100, 1).Ended();
        m_Node.Destroy();
        m_Stage.Step(0.1f);
        var x = m_Node.X;
        m_Stage.Step(5);
        Assert.Equal(x, m_Node.X);
        Assert.False(await waiting);
        Assert.Empty(m_Calls);
    }

    [Fact]
    public void Awaited_it_continues_on_the_game_thread_and_tells_whether_it_was_completed()
    {
        using var cancellation = new CancellationTokenSource();
        SynchronizationContext.SetSynchronizationContext(m_Stage.Thread);
        var script = Script();
        m_Stage.Step(0.25f);
        m_Stage.Step(0.3f);
        Assert.Equal(["moved True"], m_Calls);
        m_Stage.Step(0.25f);
        cancellation.Cancel();
        m_Stage.Step(0.25f);
        Assert.Equal(["moved True", "cancelled True"], m_Calls);
        Assert.Equal(50, m_Node.Y);
        Assert.True(script.IsCompletedSuccessfully);

        async Task Script()
        {
            m_Calls.Add($"moved {await m_Node.TweenX(100, 0.5f).Ended()}");
            var completed = await m_Node.TweenY(100, 0.5f, Ease.Linear).Ended(cancellation.Token);
            m_Calls.Add($"cancelled {!completed && m_Stage.Thread.IsCurrent}");
        }
    }

    [Fact]
    public void Large_counters_end_exactly_and_report_no_number_twice()
    {
        var shown = new List<long>();
        Tween.Count(0, 3, 1, shown.Add);
        var chips = 0L;
        Tween.Between(1L, 9_007_199_254_740_993, 1, value => chips = value);
        for (var i = 0; i < 20; i++) Step(0.1f);
        Assert.Equal([0, 1, 2, 3], shown);
        Assert.Equal(9_007_199_254_740_993, chips);
    }

    [Fact]
    public void Running_tweens_allocate_nothing_per_frame()
    {
        m_Node.TweenPosition(new Vector2(100), 1000).OnUpdate(static () => { });
        m_Node.TweenAlpha(0.5f, 0.1f).Forever(Rounds.Yoyo);
        Tween.Between(Colour.White, Colour.Black, 1000, static _ => { });
        Tween.Count(0, 1_000_000, 1000, static _ => { });
        new Sequence().Append(m_Node.TweenX(5, 0.2f)).Call(static () => { }).Forever();
        for (var i = 0; i < 100; i++) Step(0.01f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1000; i++) Step(0.01f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
