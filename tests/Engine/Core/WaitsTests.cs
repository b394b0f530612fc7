using System.Collections;
using System.Numerics;
using Quillfern.Engine.Tests.Ui;

namespace Quillfern.Engine.Tests.Core;

public sealed class WaitsTests : UiTest
{
    private readonly List<string> m_Calls = [];

    private async void Record(string name, Task<bool> wait) => m_Calls.Add($"{name} {await wait}");

    private IEnumerator Steps(Wait wait, string name)
    {
        yield return wait;
        m_Calls.Add(name);
    }

    [Fact]
    public void Awaited_waits_end_in_their_frame_and_tell_whether_they_were_cancelled()
    {
        using var cancellation = new CancellationTokenSource();
        Stage.Step();
        var condition = false;
        Record("seconds", Waits.WaitForSeconds(0.25f));
        Record("until", Waits.WaitUntil(() => condition));
        Record("frames", Waits.DelayFrame(2));
        Record("task", Waits.WaitForTask(Task.FromException(new InvalidOperationException())));
        Record("cancelled", Waits.WaitForSeconds(100, cancellation.Token));

        Stage.Step(0.1f);
        Assert.Equal(["task True"], m_Calls);
        Stage.Step(0.1f);
        condition = true;
        cancellation.Cancel();
        Stage.Step(0.1f);
        Assert.Equal(["task True", "frames True", "seconds True", "until True", "cancelled False"], m_Calls);

        Record("late", Waits.WaitUntil(static () => true, cancellation.Token));
        Assert.Equal("late False", m_Calls[^1]);
    }

    [Fact]
    public void Waiting_for_the_end_of_a_frame_ends_after_the_frame_is_drawn()
    {
        Stage.Step();
        Record("end", Waits.WaitForEndOfFrame());
        Stage.Advance(0.1f);
        Assert.Empty(m_Calls);
        Stage.EndFrame();
        Assert.Equal(["end True"], m_Calls);
    }

    [Fact]
    public void A_faulty_condition_fails_its_own_wait_only()
    {
        Stage.Step();
        var faulty = Waits.WaitUntil(static () => throw new InvalidOperationException());
        Record("other", Waits.DelayFrame(1));
        Stage.Step();
        Assert.IsType<InvalidOperationException>(faulty.Exception?.InnerException);
        Assert.Equal(["other True"], m_Calls);
    }

    [Fact]
    public void A_click_ends_a_wait_only_when_it_was_pressed_during_it()
    {
        Down(Vector2.Zero);
        Stage.Step();
        Stage.Root.Run(Steps(new WaitForPointerClick(), "click"));
        Stage.Root.Run(Steps(new WaitForSecondsOrPointerClick(0.5f), "click or seconds"));
        Stage.Root.Run(Steps(new WaitForSecondsOrUntil(100, static () => true), "until"));
        Up(Vector2.Zero);
        Wait(0.2f);
        Assert.Equal(["until"], m_Calls);
        Wait(0.4f);
        Assert.Equal(["until", "click or seconds"], m_Calls);
        Down(Vector2.Zero);
        Stage.Step();
        Assert.Equal(2, m_Calls.Count);
        Up(Vector2.Zero);
        Stage.Step();
        Assert.Equal("click", m_Calls[^1]);
    }

    [Fact]
    public void A_routine_whose_condition_fails_ends_alone()
    {
        Stage.Root.Run(Steps(new Until(static () => throw new InvalidOperationException()), "faulty"));
        Stage.Root.Run(Steps(new RealSeconds(0.1f), "other"));
        Wait(0.2f);
        Assert.Equal(["other"], m_Calls);
        ExpectErrors(1);
    }

    [Fact]
    public void Delayed_actions_run_once_and_not_for_inactive_nodes()
    {
        var (here, gone) = (Show(new Node()), Show(new Node()));
        here.DelayedAction(() => m_Calls.Add("here"), 0.1f);
        gone.DelayedAction(() => m_Calls.Add("gone"), 0.1f);
        here.ActionOnEndOfFrames(() => m_Calls.Add("second end"), 2);
        here.ActionOnEndOfFrames(() => m_Calls.Add("at once"), 0);
        gone.Active = false;
        Stage.Step();
        Assert.Equal(["at once"], m_Calls);
        Stage.Step();
        Assert.Equal(["at once", "second end"], m_Calls);
        Wait(1);
        Assert.Equal(["at once", "second end", "here"], m_Calls);
    }
}
