using System.Numerics;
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
            var (haste, guard, at, time) = (new Haste(), new HasteGuard(), 0f, 0f);
            var button = Show(new Button("ui/btn_red", "Pay", () => at = at > 0 ? at : time) { Haste = haste });
            Show(guard);
            Move(button.WorldPosition);
            Stage.Step();
            Begin(pause);
            // Something else changes as well, which alone would need only a short pause.
            if (follows && pause > Haste.SHORT) Begin(Haste.SHORT);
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

            void Begin(double seconds)
            {
                if (isCovered) guard.Begin(seconds);
                else haste.Begin(seconds);
            }
        }
    }

    [Theory]
    [InlineData(Haste.SHORT, 0.3f)]
    [InlineData(Haste.LONG, 0.9f)]
    public void Players_who_have_moved_the_pointer_never_begin_a_pause_anew(double elsewhere, float reached)
    {
        var (guard, at) = (new HasteGuard(), 0f);
        var button = Show(new Button("ui/btn_red", "Pay", () => at = (float)Stage.Time.Real));
        Show(guard);
        Move(button.WorldPosition + new Vector2(300, 0));
        Stage.Step();
        var start = (float)Stage.Time.Real;
        guard.Begin(Haste.LONG, elsewhere);
        while (at == 0 && Stage.Time.Real - start < 3)
        {
            Wait(0.3f);
            Click(button);
        }
        Assert.Equal(reached, at - start, 0.1f);
    }

    /// <summary>If frames take long, the next one still contains presses that the player made before they saw the change.</summary>
    [Theory]
    [InlineData(1 / 60f, 0.3f)]
    [InlineData(0.4f, 0)]
    public void A_pause_lasts_until_the_player_has_seen_the_change(float frame, float pause)
    {
        var (haste, presses) = (new Haste(), 0);
        var button = Show(new Button("ui/btn_red", "Pay", () => presses++) { Haste = haste });
        // The pause begins while the player holds the mouse button.
        Down(button.WorldPosition);
        Stage.Step();
        haste.Begin();
        Up(button.WorldPosition);
        Stage.Step(frame);
        Assert.Equal(0, presses);
        Wait(pause);
        Click(button);
        Stage.Step();
        Assert.Equal(1, presses);
    }
}
