using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>The lamps on the rim. They alternate while the wheel rests, run around while it turns, and blink after a win.</summary>
public sealed class WheelLamps : Node, IUpdate
{
    private const double RESTING_SECONDS = 0.6, STEPS_A_SECOND = 12, BLINK_SECONDS = 0.2;
    private const int BLINKS = 3;

    private readonly List<(Node Glow, Image Bulb)> m_Lamps = [];
    private long m_Shown = -1;
    private double m_Since;

    public WheelLamps(int count, float radius)
    {
        for (var i = 0; i < count; i++)
        {
            var at = -(i + 0.5f) * 360 / count;
            var glow = new Image("fx/glow", 130) { Y = radius, Light = true, Tint = "#FFB84A90" };
            var bulb = new Image("wheel/bulb_lit") { Y = radius, Rotation = -at };
            m_Lamps.Add((glow, bulb));
            Add(new Node { Rotation = at, Content = { new Image("wheel/bulb") { Y = radius, Rotation = -at }, glow, bulb } });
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
        var step = (long)(Plays switch
        {
            Play.Turning => seconds * STEPS_A_SECOND,
            Play.Won => Math.Min(seconds / BLINK_SECONDS, 2 * BLINKS),
            _ => seconds / RESTING_SECONDS,
        });
        if (step == m_Shown) return;
        m_Shown = step;
        foreach (var (i, (glow, bulb)) in m_Lamps.Index())
            glow.Active = bulb.Active = Plays switch
            {
                Play.Turning => (i + m_Lamps.Count - step % m_Lamps.Count) % 4 < 2,
                Play.Won => step % 2 == 0,
                _ => (i + step) % 2 == 0,
            };
    }
}
