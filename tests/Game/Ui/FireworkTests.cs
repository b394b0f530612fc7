using Quillfern.Engine.Particles;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class FireworkTests : StageTest
{
    /// <summary>Some popups open by themselves, also when the player has left the game open for the night.</summary>
    [Fact]
    public void Endless_fireworks_pause_while_the_game_is_in_the_background()
    {
        Host.IsInBackground = true;
        Stage.Root.Run(FireworkManager.Instance.KeepCelebrating());
        Wait(3);
        Assert.Empty(Stage.Root.Find<ParticleView>());
        Host.IsInBackground = false;
        Until(() => Stage.Root.Find<ParticleView>().Any(static firework => firework.IsPlaying), "a firework", 3);
    }

    [Fact]
    public void Fireworks_for_a_heavier_purse_follow_the_badge_every_half_second()
    {
        ShowExhibit("ChipStatusChangePopup", "Heavier");
        var begun = Stage.Time.Real;
        List<double> times = [];
        for (var i = 0; i < 150; i++)
        {
            Step();
            while (times.Count < FireworkManager.Instance.Node.Find<ParticleView>().Count()) times.Add(Stage.Time.Real - begun);
        }
        Assert.Equal([0.5, 1, 1.5], times.Select(static time => Math.Round(time, 1)));
    }
}
