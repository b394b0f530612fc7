using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Tests.Core;

public sealed class CalmTests
{
    private readonly Stage m_Stage = new(new HeadlessHost(Path.GetTempPath()));

    [Theory]
    [InlineData("scenery", true)]
    [InlineData("a hop now and then", true)]
    [InlineData("what has not begun", true)]
    [InlineData("flight", false)]
    [InlineData("sparks", false)]
    [InlineData("scrolling", false)]
    public void Only_visible_motion_needs_every_frame(string what, bool isCalm)
    {
        var node = new Node();
        m_Stage.Root.Add(node);
        switch (what)
        {
            case "scenery": node.TweenRotation(-360, 10).Forever(); break;
            case "a hop now and then": node.TweenX(100, 10).Scenery(); break;
            case "what has not begun": node.TweenX(100, 10).Delay(5); break;
            case "flight": node.TweenX(100, 10); break;
            case "sparks": m_Stage.Root.Add(new ParticleView(new ParticleStyle("fx/spark") { Duration = 10, Rate = 5 }) { PlaysWhenEnabled = true }); break;
            case "scrolling":
                var view = new ScrollView { Size = new Vector2(100), Content = { new Node { Size = new Vector2(100, 100_000) } } };
                m_Stage.Root.Add(view);
                m_Stage.Step();
                view.Velocity = new Vector2(0, 5000);
                break;
        }
        Play(2);
        Assert.Equal(isCalm, m_Stage.IsCalm);
    }

    [Fact]
    public void After_a_key_press_every_frame_is_drawn_for_a_while()
    {
        Play(2);
        Assert.True(m_Stage.IsCalm);
        m_Stage.Pointer.Post(new InputEvent(InputKind.KeyDown) { Key = Key.Enter });
        Assert.False(m_Stage.IsCalm);
        Play(0.5f);
        Assert.False(m_Stage.IsCalm);
        Play(1);
        Assert.True(m_Stage.IsCalm);
    }

    [Fact]
    public void The_longer_nothing_happens_the_fewer_frames_are_needed()
    {
        Play(2);
        Assert.Equal(1, m_Stage.SpareFrames);
        Play(20);
        Assert.Equal(2, m_Stage.SpareFrames);
        m_Stage.Pointer.Post(new InputEvent(InputKind.KeyDown) { Key = Key.Enter });
        Assert.Equal(0, m_Stage.SpareFrames);
    }

    private void Play(float seconds)
    {
        for (var left = seconds; left > 0; left -= 1 / 60f) m_Stage.Step();
    }
}
