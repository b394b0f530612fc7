using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Ui;

public sealed class HasteTests : UiTest
{
    private static readonly bool[] m_Both = [false, true];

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
        foreach (var (byKey, follows, isCovered) in from a in m_Both from b in m_Both from c in m_Both select (a, b, c))
        {
            var (guard, at, time) = (new HasteGuard(), 0f, 0f);
            var haste = guard.Pause;
            var button = Show(new Button("ui/btn_red", "Pay", () => at = at > 0 ? at : time) { Haste = isCovered ? null : haste });
            if (isCovered) Show(guard);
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
            guard.DestroyNow();
            Wait(1);
        }
    }
}
