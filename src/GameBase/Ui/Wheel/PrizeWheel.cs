using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A wheel with any number of slices. Its disc turns. The rim, the lamps, the flipper and the light on the disc don't.</summary>
public abstract class PrizeWheel<T> : Node, IUpdate where T : PrizeSlice
{
    private const int PINS_A_SLICE = 3, TRAILS = 6;
    private const float PINS_AT = 350;
    private const float BETWEEN_TRAILS = 5, SECONDS_BETWEEN_DIMMING = 0.067f;

    /// <summary>
    /// Speeds in degrees per second. Above the first speed the slices begin to blur, and from the second speed on they are completely
    /// blurred.
    /// </summary>
    private const float BLURS_FROM = 400, BLURRED_FROM = 1400;

    private readonly List<Image> m_Pins = [];
    private readonly Node m_Disc = new(), m_Trails = new() { Active = false };
    private readonly WheelLamps m_Lamps;
    private readonly WheelFlipper m_Flipper;
    private float m_Shown;

    /// <param name="slices">The slices, clockwise.</param>
    /// <param name="rim">The picture of the rim.</param>
    /// <param name="lamps">The lamps on the rim.</param>
    /// <param name="flipper">The name of the flipper's picture.</param>
    protected PrizeWheel(IReadOnlyList<T> slices, Image rim, WheelLamps lamps, string flipper = "wheel/flipper")
    {
        (Slices, m_Lamps, m_Flipper) = (slices, lamps, new(flipper));
        Lay(m_Disc, slices);
        for (var i = 0; i < slices.Count; i++)
            m_Disc.Add(new Node { Rotation = -(i + 0.5f) * Slice, Content = { new Image("wheel/divider") { Pivot = Anchors.Bottom } } });
        for (var i = 0; i < PINS_A_SLICE * slices.Count; i++)
        {
            var at = -(i + 0.5f) * Slice / PINS_A_SLICE;
            m_Pins.Add(new Image("wheel/pin") { Y = PINS_AT, Rotation = -at });
            m_Disc.Add(new Node { Rotation = at, Content = { m_Pins[^1] } });
        }
        for (var i = 1; i <= TRAILS; i++)
        {
            var trail = new Node { Rotation = i * BETWEEN_TRAILS, Alpha = 1 / (i + 1f) };
            Lay(trail, slices.Select(static slice => slice.Bare));
            m_Trails.Add(trail);
        }
        Add(m_Disc, m_Trails, new Image("wheel/shade"), rim, m_Lamps, m_Flipper);
    }

    /// <summary>How far the disc has turned, in degrees clockwise.</summary>
    public virtual float Turn
    {
        get;
        set
        {
            field = value;
            m_Disc.Rotation = m_Trails.Rotation = -value;
            // The light on the pins always comes from the same side, so the pins don't rotate with the disc.
            foreach (var pin in m_Pins) pin.Rotation = value - pin.Parent!.Rotation;
        }
    }

    /// <summary>The width of a slice in degrees.</summary>
    public float Slice => 360f / Slices.Count;

    /// <summary>The number of the slice below the flipper.</summary>
    public int SliceUnderFlipper => ((int)MathF.Round(-Turn / Slice) % Slices.Count + Slices.Count) % Slices.Count;

    /// <summary>Whether the wheel has stopped and the winning slice is lit.</summary>
    public bool HasLanded { get; private set; }

    public bool IsSilent { set => m_Flipper.IsSilent = value; }

    protected IReadOnlyList<T> Slices { get; }

    /// <summary>Prepares the wheel for a spin: all slices become bright, and the lamps run around.</summary>
    public void Begin()
    {
        Reset();
        m_Lamps.Plays = WheelLamps.Play.Turning;
    }

    public void Land()
    {
        HasLanded = true;
        m_Lamps.Plays = WheelLamps.Play.Won;
        var winner = SliceUnderFlipper;
        foreach (var (i, slice) in Slices.Index())
        {
            var away = Math.Min((i - winner + Slices.Count) % Slices.Count, (winner - i + Slices.Count) % Slices.Count);
            if (i == winner) slice.Win();
            else slice.Dim((Slices.Count / 2 - away) * SECONDS_BETWEEN_DIMMING);
        }
    }

    public void Reset()
    {
        HasLanded = false;
        foreach (var slice in Slices) slice.Light();
        m_Lamps.Plays = WheelLamps.Play.Resting;
    }

    public virtual void Update()
    {
        if (Stage.Current.Time.Delta == 0) return;
        m_Trails.Alpha = Math.Clamp((MathF.Abs(Turn - m_Shown) / Stage.Current.Time.Delta - BLURS_FROM) / (BLURRED_FROM - BLURS_FROM), 0, 1);
        m_Trails.Active = m_Trails.Alpha > 0;
        if (Turn != m_Shown) Stage.Current.KeepFullFrameRate();
        // After the wheel has stopped, the disc may still move to the middle of the winning slice. The pins don't bend the flipper during
        // that movement.
        m_Flipper.PassPins(HasLanded ? Turn : m_Shown, Turn, Slice / PINS_A_SLICE);
        m_Shown = Turn;
    }

    protected override void OnStart() => m_Shown = Turn;

    private void Lay(Node disc, IEnumerable<PrizeSlice> slices)
    {
        foreach (var (i, slice) in slices.Index())
        {
            slice.Lay(i, Slice);
            disc.Add(slice);
        }
    }
}
