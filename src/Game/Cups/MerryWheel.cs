using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Cups;

/// <summary>Striped like a sweet, with what can be played for on its slices. The rim stands still, as does the light on it.</summary>
internal sealed class MerryWheel : Node, IUpdate
{
    private const int LEAST_SLICES = 6, PINS_A_SLICE = 3, LAMPS = 12, TRAILS = 5;
    private const float BETWEEN_TRAILS = 6;

    /// <summary>Faster than that, in degrees a second, it can't be read.</summary>
    private const float BLURS_FROM = 400;
    private const double LAMP_SECONDS = 0.5, QUICK_LAMP_SECONDS = 0.08;

    private readonly List<MerryWheelSlice> m_Slices = [];
    private readonly List<Image> m_Pins = [];
    private readonly List<(Node Glow, Image Bulb)> m_Lamps = [];
    private readonly Node m_Disc = new(), m_Trails = new() { Active = false };
    private readonly Image m_Hub = new("cups/wheel_hub", 168);
    private readonly WheelFlipper m_Flipper = new() { Size = new Vector2(86, 0), Y = 336 };
    private readonly float m_Step;
    private float m_Shown;
    private long m_LampStep = -1;
    private bool m_HasLanded;

    /// <param name="prizes">In any order. A few are repeated until the disc is full.</param>
    public MerryWheel(IEnumerable<long> prizes)
    {
        Size = new Vector2(680);
        var laid = Lay([.. prizes.Distinct().OrderDescending()]);
        m_Step = 360f / laid.Length;
        foreach (var (i, (prize, rank)) in laid.Index())
        {
            m_Slices.Add(new MerryWheelSlice(prize, rank, m_Step) { Rotation = -i * m_Step });
            m_Disc.Add(m_Slices[^1]);
        }
        for (var i = 0; i < laid.Length; i++) m_Disc.Add(new Node
        {
            Rotation = -(i + 0.5f) * m_Step,
            Content = { new Image("wheel/divider") { Size = new Vector2(12, MerryWheelSlice.RADIUS), Scaling = Scaling.Stretched, Pivot = Anchors.Bottom } },
        });
        for (var i = 0; i < PINS_A_SLICE * laid.Length; i++)
        {
            m_Pins.Add(new Image("wheel/pin", 24) { Y = 254 });
            m_Disc.Add(new Node { Rotation = -(i + 0.5f) * m_Step / PINS_A_SLICE, Content = { m_Pins[^1] } });
        }
        for (var trail = 1; trail <= TRAILS; trail++)
        {
            var disc = new Node { Rotation = trail * BETWEEN_TRAILS, Alpha = 1 / (trail + 1f) };
            foreach (var (i, (prize, rank)) in laid.Index()) disc.Add(new MerryWheelSlice(prize, rank, m_Step, isPlain: true) { Rotation = -i * m_Step });
            m_Trails.Add(disc);
        }
        foreach (var part in (Node[])[m_Disc, m_Trails, new Image("wheel/shade", 2 * MerryWheelSlice.RADIUS + 2), new Image("cups/wheel_ring"), .. Enumerable.Range(0, LAMPS).Select(MakeLamp), m_Flipper, m_Hub]) Add(part);
        Turn = 0;
    }

    /// <summary>How far the disc has turned, in degrees, clockwise.</summary>
    public float Turn
    {
        get;
        set
        {
            field = value;
            m_Disc.Rotation = m_Trails.Rotation = m_Hub.Rotation = -value;
            for (var i = 0; i < m_Pins.Count; i++) m_Pins[i].Rotation = value + (i + 0.5f) * m_Step / PINS_A_SLICE;
        }
    }

    public bool IsSilent { set => m_Flipper.IsSilent = value; }

    /// <summary>How wide a slice is, in degrees.</summary>
    public float Slice => m_Step;

    /// <summary>How far it has to turn from the start until a prize stands under the flipper.</summary>
    public float TurnTo(long prize) => 360 - Math.Max(0, m_Slices.FindIndex(slice => slice.Prize == prize)) * m_Step;

    public void Land(long prize)
    {
        if (m_HasLanded) return;
        m_HasLanded = true;
        var winner = m_Slices.Find(slice => slice.Prize == prize);
        winner?.Win();
        foreach (var slice in m_Slices) if (slice != winner) slice.Dim();
    }

    public void Update()
    {
        if (Stage.Current.Time.Delta == 0) return;
        var isQuick = Turn - m_Shown > BLURS_FROM * Stage.Current.Time.Delta;
        m_Trails.Active = isQuick;
        m_Flipper.Follow(m_HasLanded ? Turn : m_Shown, Turn, m_Step / PINS_A_SLICE);
        m_Shown = Turn;
        LightLamps((long)(Stage.Current.Time.Scaled / (isQuick ? QUICK_LAMP_SECONDS : LAMP_SECONDS)));
    }

    /// <summary>Large and small prizes take turns; the largest are painted in colours.</summary>
    private static (long Prize, int? Rank)[] Lay(long[] prizes)
    {
        if (prizes.Length == 0) throw new ArgumentException("A wheel needs a prize.", nameof(prizes));
        var strong = (prizes.Length + 1) / 2;
        (long, int?)[] once = [.. Enumerable.Range(0, prizes.Length).Select(i => i % 2 == 0 ? (prizes[i / 2], (int?)(i / 2)) : (prizes[strong + i / 2], null))];
        return [.. Enumerable.Repeat(once, (LEAST_SLICES + once.Length - 1) / once.Length).SelectMany(static slices => slices)];
    }

    private void LightLamps(long step)
    {
        if (step == m_LampStep) return;
        m_LampStep = step;
        foreach (var (i, (glow, bulb)) in m_Lamps.Index()) glow.Active = bulb.Active = m_HasLanded || (i + step) % 2 == 0;
    }

    private Node MakeLamp(int number)
    {
        var at = -(number + 0.5f) * 360 / LAMPS;
        m_Lamps.Add((new Image("fx/glow", 104) { Y = 296, Light = true, Tint = "#FFB84A90" }, new Image("wheel/bulb_lit", 34) { Y = 296, Rotation = -at }));
        return new Node { Rotation = at, Content = { new Image("wheel/bulb", 34) { Y = 296, Rotation = -at }, m_Lamps[^1].Glow, m_Lamps[^1].Bulb } };
    }
}
