using System.Numerics;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class ButtonTests : UiTest
{
    [Fact]
    public void Twenty_fast_clicks_are_twenty_presses()
    {
        var count = 0;
        var button = Show(new Button("ui/btn_blue", "More", () => count++));
        for (var i = 0; i < 20; i++) Click(button);
        Stage.Step();
        Assert.Equal(20, count);
    }

    [Fact]
    public void A_press_counts_also_when_its_sound_fails()
    {
        var count = 0;
        var button = Show(new Button("ui/btn_blue", "Call", () => count++));
        Pressable.AnyPressed.Add(Fail);
        Click(button);
        Stage.Step();
        Pressable.AnyPressed.Remove(Fail);
        Assert.Equal(1, count);
        ExpectErrors(1);

        static void Fail(Pressable control) => throw new InvalidOperationException("The loudspeaker is gone.");
    }

    [Fact]
    public void A_pressed_button_comes_up_while_the_pointer_is_beside_it()
    {
        var count = 0;
        var button = Show(new Button("ui/btn_blue", "Call", () => count++));
        var up = button.Content.Y;
        Vector2 over = default, beside = new(0, 300);
        Down(over);
        Wait(0.3f);
        var down = button.Content.Y;
        Assert.True(down < up);
        foreach (var (place, height) in ((Vector2, float)[])[(beside, up), (over, down), (beside, up)])
        {
            Move(place);
            Wait(0.3f);
            Assert.Equal(height, button.Content.Y);
        }
        Up(beside);
        // The next press goes down again, although the last one ended beside the button.
        Down(over);
        Wait(0.3f);
        Assert.Equal(down, button.Content.Y);
        Up(over);
        Stage.Step();
        Assert.Equal(1, count);
    }

    [Fact]
    public void A_button_with_a_task_takes_no_second_press_before_it_has_ended()
    {
        var (count, task) = (0, new TaskCompletionSource());
        var button = Show(new Button("ui/btn_blue", "Play", () =>
        {
            count++;
            return task.Task;
        }));
        Click(button);
        Click(button);
        Wait(1);
        Click(button);
        Stage.Step();
        Assert.Equal(1, count);
        Assert.True(button.IsWaiting);

        task.SetResult();
        Stage.Step();
        Assert.False(button.IsWaiting);
        Click(button);
        Stage.Step();
        Assert.Equal(2, count);
    }
}
