using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class HasteTests : UiTest
{
    /// <param name="pause">The seconds of the pause.</param>
    /// <param name="every">The seconds between the player's presses, and before the first one.</param>
    /// <param name="reached">When the first press reaches the button.</param>
    [Theory]
    [InlineData(Haste.LONG, 0.8f, 0.8f)]
    [InlineData(Haste.LONG, 0.5f, 2)]
    [InlineData(Haste.LONG, 0.3f, 2.1f)]
    [InlineData(Haste.SHORT, 0.2f, 0.4f)]
    public void Presses_in_a_long_pause_begin_it_anew_for_two_seconds(double pause, float every, float reached)
    {
        foreach (var byKey in (bool[])[false, true])
            foreach (var follows in (bool[])[false, true])
            {
                var (haste, at, time) = (new Haste(), 0f, 0f);
                var button = Show(new Button("ui/btn_red", "Pay", () => at = at > 0 ? at : time) { Haste = haste });
                haste.Begin(pause);
                // Something else changes as well, which alone would need only a short pause.
                if (follows && pause > Haste.SHORT) haste.Begin();
                if (byKey) Press(Key.Tab);
                while (at == 0 && time < 4)
                {
                    Wait(every);
                    time += every;
                    if (byKey) Press(Key.Enter);
                    else Click(button);
                    Stage.Step();
                }
                Assert.Equal(reached, at, 0.01f);
                Assert.Equal(byKey, Stage.Keyboard.Focused == button);
                button.DestroyNow();
                Wait(1);
            }
    }
}
