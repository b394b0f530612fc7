using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Tests.Support;
using Quillfern.Engine.Tests.Ui;

namespace Quillfern.Engine.Tests.Particles;

public sealed class ParticleTests : UiTest
{
    private static readonly ParticleStyle m_Spark = new("fx/spark") { Lifetime = 100 };

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.37f)]
    [InlineData(4)]
    public void The_number_of_particles_is_the_same_at_any_frame_rate(float frame)
    {
        var once = new ParticleEmitter(m_Spark with { Rate = 10, Duration = 2, Bursts = [new Burst(0, 3), new Burst(1, 4)] });
        var forever = new ParticleEmitter(once.Style with { Loops = true });
        once.Play();
        forever.Play();
        for (var left = 4f; left > 0.0001f; left -= frame)
        {
            once.Step(Math.Min(frame, left));
            forever.Step(Math.Min(frame, left));
        }
        Assert.InRange(once.Particles.Length, 26, 27);
        Assert.False(once.IsEmitting);
        Assert.InRange(forever.Particles.Length, 53, 57);
    }

    [Fact]
    public void Particles_slow_down_to_their_speed_limit_and_fall()
    {
        var limit = new SpeedLimit(new LifeCurve(new(0, 0.75f), new(0.1f, 0)), new LifeCurve(new(0, 1), new(0.2f, 0)), 500);
        var emitter = new ParticleEmitter(m_Spark with { Lifetime = 1, Speed = 1000, SpeedLimit = limit }, new Random(1));
        var falling = new ParticleEmitter(m_Spark with { Gravity = -100, Speed = (10, 20), Direction = 0 }, new Random(1));
        emitter.Emit(50);
        falling.Emit(1);
        for (var i = 0; i < 60; i++)
        {
            emitter.Step(0.01f);
            falling.Step(0.01f);
            if (i == 0) Assert.All(emitter.Particles.ToArray(), p => Assert.InRange(p.Velocity.Length(), 350, 500));
        }
        Assert.All(emitter.Particles.ToArray(), p => Assert.Equal(0, p.Velocity.Length(), 0.01f));
        Assert.All(emitter.Particles.ToArray(), p => Assert.InRange(p.Position.Length(), 10, 60));
        Assert.Equal(-18, falling.Particles[0].Position.Y, 1f);
        Assert.InRange(falling.Particles[0].Position.X, 6, 12);
    }

    [Fact]
    public void Particles_can_be_moved_by_hand_and_keep_their_order_when_one_ends()
    {
        var emitter = new ParticleEmitter(m_Spark);
        emitter.Emit(3);
        for (var i = 0; i < 3; i++) emitter.Particles[i].Position = new Vector2(i, 0);
        emitter.Particles[1].Left = 0.1f;
        emitter.Step(0.2f);
        Assert.Equal([0, 2], emitter.Particles.ToArray().Select(p => p.Position.X));
    }

    [Fact]
    public void A_particle_view_controls_its_children_and_plays_until_all_particles_have_ended()
    {
        var below = new ParticleView(m_Spark with { Bursts = [new Burst(0, 1)], Lifetime = 2, Duration = 0.1f });
        var view = Show(new ParticleView(m_Spark with { Lifetime = 0.5f, Rate = 100, Loops = true }) { below });
        Assert.False(view.IsPlaying);
        view.Play();
        Wait(1);
        Assert.Equal(1, below.Emitter.Particles.Length);
        view.Stop();
        Wait(0.6f);
        Assert.Equal(0, view.Emitter.Particles.Length);
        Assert.True(view.IsPlaying);
        view.ClearParticles();
        Assert.False(view.IsPlaying);
    }

    [Fact]
    public void Particles_are_drawn_in_one_batch_with_colour_size_and_tilt_by_their_age()
    {
        var style = m_Spark with
        {
            Lifetime = 1,
            Size = 100,
            IsLight = true,
            Colour = (Colour)"#FF8000",
            ColourOverLife = [Colour.White, Colour.White.Fade(0)],
            SizeOverLife = new LifeCurve(new(0, 0), new(0.5f, 1), new(1, 0)),
        };
        var view = Show(new ParticleView(style));
        view.Emitter.Emit(7);
        view.Emitter.Step(0.5f);
        view.Emitter.Particles[0].Tilt = 60;
        var painter = Draw();
        var corners = painter.Meshes.Single();
        Assert.Equal((28, 42), (corners.Length, painter.Indices));
        Assert.Equal(100, corners[1].Position.X - corners[0].Position.X, 0.1f);
        Assert.Equal(0.5f, (corners[0].Position.Y - corners[2].Position.Y) / (corners[4].Position.Y - corners[6].Position.Y), 0.01f);
        Assert.Equal(new Colour(255, 128, 0, 128), corners[0].Colour);
        Assert.False(painter.Light);
    }

    [Fact]
    public void Particles_allocate_nothing_while_they_appear_and_end()
    {
        var emitter = new ParticleEmitter(m_Spark with { Rate = 500, Lifetime = 0.2f, Loops = true, Most = 200, Bursts = [new Burst(0, 5)] });
        emitter.Play();
        for (var i = 0; i < 100; i++) emitter.Step(0.01f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) emitter.Step(0.01f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private RecordingPainter Draw()
    {
        var painter = new RecordingPainter();
        Stage.Draw(painter);
        return painter;
    }
}
