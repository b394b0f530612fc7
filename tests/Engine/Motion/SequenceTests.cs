using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine.Tests.Motion;

public sealed class SequenceTests
{
    private readonly Stage m_Stage = new(new HeadlessHost(Path.GetTempPath()));
    private readonly List<string> m_Calls = [];
    private readonly Node m_Node = new();

    private void Step(float seconds) => m_Stage.Tweens.Step(seconds, seconds);
    private Action Record(string call) => () => m_Calls.Add(call);

    private Sequence Play() => new Sequence()
        .Append(m_Node.TweenX(100, 0.3f, Ease.Linear))
        .Join(m_Node.TweenY(10, 0.1f))
        .Call(Record("there"))
        .Interval(0.1f)
        .Append(m_Node.TweenX(200, 0.2f, Ease.Linear).Delay(0.1f).OnComplete(Record("end")))
        .Insert(0.1f, m_Node.TweenAlpha(0, 0.1f).OnComplete(Record("faded")));

    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.11f)]
    [InlineData(2)]
    public void Runs_its_parts_in_order_at_any_frame_rate(float frame)
    {
        var sequence = Play();
        for (var time = 0f; time < 1.5f; time += frame) Step(frame);
        Assert.Equal(["faded", "there", "end"], m_Calls);
        Assert.Equal(new Vector2(200, 10), m_Node.Position);
        Assert.Equal(0, m_Node.Alpha);
        Assert.True(sequence.IsCompleted);
    }

    [Fact]
    public void A_later_part_starts_from_the_value_at_that_time()
    {
        Play();
        Step(0.45f);
        m_Node.X = 0;
        Step(0.15f);
        Assert.Equal(100, m_Node.X, 0.1f);
    }

    [Fact]
    public void A_repeated_sequence_starts_again_from_the_beginning_and_skips_no_callback()
    {
        Play().Forever();
        Step(0.7f * 2 + 0.15f);
        Assert.Equal(50, m_Node.X, 0.1f);
        Assert.Equal(["faded", "there", "end", "faded", "there", "end"], m_Calls);
        Tween.Kill(m_Node);
        Step(3);
        Assert.Equal(50, m_Node.X, 0.1f);
    }

    [Fact]
    public void Completing_a_sequence_runs_all_remaining_callbacks()
    {
        var sequence = Play();
        Step(0.25f);
        sequence.Complete();
        Assert.Equal(["faded", "there", "end"], m_Calls);
        Assert.Equal(200, m_Node.X);
    }

    [Fact]
    public void A_destroyed_target_ends_its_part_and_nothing_else()
    {
        var other = new Node();
        m_Stage.Root.Add(other);
        new Sequence().Append(other.TweenX(100, 0.5f)).Append(m_Node.TweenX(100, 0.5f)).OnComplete(Record("end"));
        Step(0.1f);
        var x = other.X;
        other.DestroyNow();
        Step(1);
        Assert.Equal(x, other.X);
        Assert.Equal(100, m_Node.X);
        Assert.Equal(["end"], m_Calls);
    }
}
