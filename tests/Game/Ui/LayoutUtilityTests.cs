using System.Numerics;
using Quillfern.Engine;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class LayoutUtilityTests : StageTest
{
    private sealed class Album : BasePopup
    {
        public override bool FullScreenPopup => true;
        protected override Node Build() => new();
    }

    [Fact]
    public void Nodes_behind_a_full_screen_popup_fade_out_until_it_closes()
    {
        var host = new Node { With = { new GivesWay() } };
        var popups = new PopupLayer();
        Stage.Root.Add(host);
        Stage.Root.Add(popups);
        (Action Step, float Alpha)[] steps =
            [(popups.Show<QuitGamePopup>, 1), (popups.Show<Album>, 0), (popups.Hide<QuitGamePopup>, 0), (popups.Hide<Album>, 1)];
        foreach (var (step, alpha) in steps)
        {
            step();
            Wait(0.3f);
            Assert.Equal(alpha, host.Alpha);
        }
    }

    [Fact]
    public void Scattered_points_keep_their_distance()
    {
        var random = new Random(7);
        for (var i = 0; i < 1000; i++)
            Assert.InRange(Vector2.Distance(new Vector2(300, -80), random.RandomPointInAnnulus(new Vector2(300, -80), 5, 12)), 4.99f, 12.01f);
        Assert.Equal(Vector2.Zero, random.RandomPointInAnnulus(Vector2.Zero, 5, 12));
        Assert.Equal(0, random.RandomPointInAnnulus(new Vector2(0, 90), 5, 12).X);
    }
}
