using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Tests.Support;
using Quillfern.Engine.Tests.Ui;

namespace Quillfern.Engine.Tests.Puppets;

public sealed class PuppetViewTests : UiTest
{
    private RecordingPainter Draw()
    {
        var painter = new RecordingPainter();
        Stage.Draw(painter);
        return painter;
    }

    [Theory]
    [InlineData("dealer")]
    [InlineData("host")]
    [InlineData("robin")]
    public void Every_figure_shows_every_animation_in_every_skin(string figure)
    {
        var view = Show(new PuppetView(figure));
        foreach (var skin in view.Puppet.Model.SkinNames.Prepend(""))
        {
            view.Puppet.Dress(skin == "" ? [] : [skin]);
            foreach (var animation in view.Puppet.Model.AnimationNames)
            {
                var play = view.Puppet.Play(animation);
                for (var i = 0; i < 10; i++)
                {
                    Stage.Step(play.Length / 10);
                    Assert.All(Draw().Drawn, part => Assert.InRange(part.Middle.Length(), 0, 1000));
                }
            }
        }
    }

    [Fact]
    public void The_dealers_paws_lie_on_the_rail_that_hides_her()
    {
        var dealer = new PuppetView("dealer") { Position = new Vector2(0, 300), Scale = new Vector2(0.78f), Alpha = 0.5f };
        Show(new Node { dealer, new Rail(), dealer.Front });

        var drawn = Draw().Drawn;
        var rail = drawn.FindIndex(part => part.Picture == "rail");
        Assert.InRange(drawn.FindIndex(part => part.Picture == "dealer/body"), 0, rail - 1);
        Assert.InRange(drawn.FindIndex(part => part.Picture == "dealer/hand_rest"), rail + 1, drawn.Count);
        Assert.Equal(drawn.Count, drawn.Select(part => (part.Picture, part.Middle)).Distinct().Count());
        Assert.All(drawn.Where(part => part.Picture == "dealer/hand_rest"), part => Assert.Equal(0.5f, part.Alpha, 0.01f));

        // Her head is above the point where she stands, and her paws are below it.
        Assert.True(drawn.Find(part => part.Picture == "dealer/head").Middle.Y > 300);
        Assert.True(dealer.PointInWorld("hand").Y < 300);
    }

    [Fact]
    public void A_bent_sleeve_reaches_from_shoulder_to_paw_and_follows_skins()
    {
        var dealer = Show(new PuppetView("dealer"));
        dealer.Puppet.Dress("outfit_plum", "cards_red", "no_such_skin");
        Stage.Step();
        var painter = Draw();
        Assert.Contains(painter.Drawn, part => part.Picture == "dealer/sleeve_plum");
        Assert.Contains(painter.Drawn, part => part.Picture == "dealer/deck_red");
        Assert.DoesNotContain(painter.Drawn, part => part.Picture is "dealer/sleeve" or "dealer/deck");
        Assert.Contains(painter.Meshes, mesh => mesh.Any(v => Vector2.Distance(v.Position, dealer.PointInWorld("hand")) < 60));
    }

    [Fact]
    public void A_moving_dealer_allocates_nothing_per_frame()
    {
        var dealer = Show(new PuppetView("dealer"));
        foreach (var idle in (string[])["idle_body", "idle_head", "idle_accessoires"]) dealer.Puppet.Play(idle);
        var painter = new RecordingPainter { IsForgetful = true };
        Frames(300);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Frames(300);
        // A list may grow once more, which allocates a few bytes.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 299);

        void Frames(int count)
        {
            for (var i = 0; i < count; i++)
            {
                Stage.Step();
                Stage.Draw(painter);
            }
        }
    }

    private sealed class Rail : Node
    {
        protected override void Draw(Painter painter) => painter.Draw(new Picture("rail", Vector2.One), Box, Colour.White);
    }
}
