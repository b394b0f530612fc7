using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>The lamps on the rim: they take turns, run round with the wheel, and celebrate.</summary>
internal sealed class WheelLamps : Node, IUpdate
{
    private const int COUNT = 20;
    private const float RADIUS = 398;
    private const double RESTING_SECONDS = 0.6, STEPS_A_SECOND = 12, BLINK_SECONDS = 0.2;
    private const int BLINKS = 3;

    private readonly List<(Node Glow, Image Bulb)> m_Lamps = [];
    private long m_Shown = -1;
    private double m_Since;

    public WheelLamps()
    {
        for (var i = 0; i < COUNT; i++)
        {
            var at = -(i + 0.5f) * 360 / COUNT;
            var glow = new Image("fx/glow", 130) { Y = RADIUS, Light = true, Tint = "#FFB84A90" };
            var bulb = new Image("wheel/bulb_lit") { Y = RADIUS, Rotation = -at };
            m_Lamps.Add((glow, bulb));
            Add(new Node { Rotation = at, Content = { new Image("wheel/bulb") { Y = RADIUS, Rotation = -at }, glow, bulb } });
        }
    }

    public enum Play { Resting, Turning, Won }

    public Play Plays
    {
        get;
        set
        {
            field = value;
            m_Since = Stage.Current.Time.Scaled;
            m_Shown = -1;
        }
    }

    public void Update()
    {
        var seconds = Stage.Current.Time.Scaled - m_Since;
        var step = (long)(Plays switch { Play.Turning => seconds * STEPS_A_SECOND, Play.Won => Math.Min(seconds / BLINK_SECONDS, 2 * BLINKS), _ => seconds / RESTING_SECONDS });
        if (step == m_Shown) return;
        m_Shown = step;
        for (var i = 0; i < COUNT; i++)
        {
            var (glow, bulb) = m_Lamps[i];
            glow.Active = bulb.Active = Plays switch { Play.Turning => (i + COUNT - step % COUNT) % 4 < 2, Play.Won => step % 2 == 0, _ => (i + step) % 2 == 0 };
        }
    }
}
