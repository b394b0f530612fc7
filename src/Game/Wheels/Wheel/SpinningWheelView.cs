using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>The wheel at the fair. Its disc turns and takes any number of slices; rim, light and flipper stand still.</summary>
public sealed class SpinningWheelView : Node, IUpdate
{
    private const int PINS_A_SLICE = 3;
    private const float PINS_AT = 350;
    private const float SECONDS_BETWEEN_DIMMING = 0.067f;

    /// <summary>Faster than that, in degrees a second, it can't be read.</summary>
    private const float BLURS_FROM = 400;
    private const float HURRIED = 6;
    private const int TRAILS = 6;
    private const float BETWEEN_TRAILS = 5;

    private readonly IReadOnlyList<SpinningWheelSliceData> m_Slices;
    private readonly bool m_IsGolden;
    private readonly List<SpinningWheelSliceView> m_Views = [];
    private readonly List<Image> m_Pins = [];
    private readonly Node m_Disc = new(), m_Trails = new() { Active = false };
    private readonly WheelLamps m_Lamps = new();
    private readonly WheelFlipper m_Flipper = new();
    private SpinningWheel? m_Spin;
    private float m_Turn, m_Seconds, m_Pace = 1;
    private bool m_HasLanded;

    public SpinningWheelView(IReadOnlyList<SpinningWheelSliceData> slices, bool isGolden = false)
    {
        (m_Slices, m_IsGolden) = (slices, isGolden);
        Size = new Vector2(900);
        Lay();
        for (var i = 1; i <= TRAILS; i++)
        {
            var trail = new Node { Rotation = i * BETWEEN_TRAILS, Alpha = 1 / (i + 1f) };
            foreach (var slice in slices) trail.Add(new SpinningWheelSliceView(slice, Slice, isGolden, isPlain: true));
            m_Trails.Add(trail);
        }
        foreach (var part in (Node[])[new Image("wheel/stand") { Y = -86 }, m_Disc, m_Trails, new Image("wheel/shade"), new Image("wheel/ring"), m_Lamps, m_Flipper, new Image("wheel/hub"), Hub]) Add(part);
        Show(0);
    }

    /// <summary>The middle, over which things can be laid.</summary>
    public Node Hub { get; } = new();

    /// <summary>The number of the slice under the flipper.</summary>
    public int SliceUnderFlipper => ((int)MathF.Round(-m_Turn / Slice) % m_Slices.Count + m_Slices.Count) % m_Slices.Count;

    /// <summary>How wide a slice is, in degrees.</summary>
    private float Slice => 360f / m_Slices.Count;

    /// <summary>Turns until a slice stands under the flipper.</summary>
    public void Spin(int slice)
    {
        Reset();
        (m_Spin, m_Seconds, m_Pace, m_HasLanded) = (new SpinningWheel(m_Turn % 360, slice, m_Slices.Count, Random.Shared.NextSingle()), 0, 1, false);
        m_Lamps.Plays = WheelLamps.Play.Turning;
    }

    /// <summary>It comes to rest sooner, on the same slice. The second click on what has started it isn't meant so.</summary>
    public void Hurry()
    {
        if (m_Seconds > SpinningWheel.RUNS_AFTER) m_Pace = HURRIED;
    }

    /// <summary>It lies where it has been stopped; the winner is lit up.</summary>
    public bool HasLanded => m_HasLanded;

    /// <summary>It takes the place of another wheel, and has no more than that one until its prizes grow.</summary>
    public void BeginAt(IReadOnlyList<SpinningWheelSliceData> slices)
    {
        foreach (var (view, slice) in m_Views.Zip(slices)) view.BeginAt(Reward.Preview(slice.Reward).Amount);
    }

    public void Grow()
    {
        foreach (var view in m_Views) view.Grow();
    }

    public void Reset()
    {
        foreach (var view in m_Views) view.Light();
        m_Lamps.Plays = WheelLamps.Play.Resting;
    }

    public void Update()
    {
        if (Stage.Current.Time.Delta == 0) return;
        var before = m_Turn;
        if (m_Spin is not null)
        {
            m_Seconds += Stage.Current.Time.Delta * m_Pace;
            Show(m_Spin.At(m_Seconds));
            if (!m_HasLanded && m_Seconds >= SpinningWheel.LANDS_AFTER) Land();
            if (m_Seconds >= m_Spin.Seconds) m_Spin = null;
        }
        m_Trails.Active = m_Turn - before > BLURS_FROM * Stage.Current.Time.Delta;
        // Slipping onto the middle it isn't held by any pin.
        m_Flipper.Follow(m_HasLanded ? m_Turn : before, m_Turn, Slice / PINS_A_SLICE);
    }

    private void Land()
    {
        m_HasLanded = true;
        m_Lamps.Plays = WheelLamps.Play.Won;
        var winner = SliceUnderFlipper;
        for (var i = 0; i < m_Views.Count; i++)
        {
            var away = Math.Min((i - winner + m_Views.Count) % m_Views.Count, (winner - i + m_Views.Count) % m_Views.Count);
            if (i == winner) m_Views[i].Win();
            else m_Views[i].Dim((m_Views.Count / 2 - away) * SECONDS_BETWEEN_DIMMING);
        }
    }

    private void Show(float turn)
    {
        m_Turn = turn;
        m_Disc.Rotation = m_Trails.Rotation = -turn;
        // Light falls on every pin from the same side, wherever it is just now.
        for (var i = 0; i < m_Pins.Count; i++) m_Pins[i].Rotation = turn + (i + 0.5f) * Slice / PINS_A_SLICE;
    }

    private void Lay()
    {
        foreach (var slice in m_Slices)
        {
            m_Views.Add(new SpinningWheelSliceView(slice, Slice, m_IsGolden));
            m_Disc.Add(m_Views[^1]);
        }
        for (var i = 0; i < m_Slices.Count; i++)
            m_Disc.Add(new Node { Rotation = -(i + 0.5f) * Slice, Content = { new Image("wheel/divider") { Pivot = Anchors.Bottom } } });
        for (var i = 0; i < PINS_A_SLICE * m_Slices.Count; i++)
        {
            m_Pins.Add(new Image("wheel/pin") { Y = PINS_AT });
            m_Disc.Add(new Node { Rotation = -(i + 0.5f) * Slice / PINS_A_SLICE, Content = { m_Pins[^1] } });
        }
    }
}
