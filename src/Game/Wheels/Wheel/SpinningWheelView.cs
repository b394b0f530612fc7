using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>The daily wheel, the golden one, or one that is spun with tokens.</summary>
public sealed class SpinningWheelView : PrizeWheel<SpinningWheelSliceView>
{
    private const float HURRIED = 6, BRIGHTEN_SECONDS = 0.66f;

    private SpinningWheel? m_Spin;
    private float m_Seconds, m_Pace = 1;
    private int m_Side = 1;

    public SpinningWheelView(SpinningWheelItem wheel)
        : base(
            [.. wheel.Config.Slices.Select(slice => new SpinningWheelSliceView(slice, wheel))],
            new Image(SpinningWheelStage.Own(wheel.Theme?.Rim, "wheel/ring")),
            new WheelLamps(20, 398) { Active = !wheel.IsDaily },
            SpinningWheelStage.Own(wheel.Theme?.Flipper, "wheel/flipper"))
    {
        Insert(0, new Image("wheel/stand") { Y = -86 });
        Add(new Image("wheel/hub", 340));
        Add(Hub);
    }

    /// <summary>The layer over the wheel's middle, for the button and for prizes.</summary>
    public Node Hub { get; } = new();

    /// <summary>Turns the wheel until a slice is under the flipper.</summary>
    /// <param name="from">The slice that is under the flipper at the start. Null to start where the wheel has stopped.</param>
    /// <param name="side">1 for clockwise, -1 for the other way.</param>
    public void Spin(int slice, int? from = null, int side = 1)
    {
        Begin();
        if (from is { } start) Turn = -start * 360f / Slices.Count;
        m_Side = side;
        var aim = side > 0 ? slice : (Slices.Count - slice) % Slices.Count;
        (m_Spin, m_Seconds, m_Pace) = (new SpinningWheel(side * Turn % 360, aim, Slices.Count, Random.Shared.NextSingle(), Random.Shared.Next(3, 6)), 0, 1);
    }

    /// <summary>
    /// Lets the wheel stop sooner, on the same slice. Does nothing while the wheel still swings back, so that a double click on the spin
    /// button doesn't speed up the wheel.
    /// </summary>
    public void Hurry()
    {
        if (m_Seconds > SpinningWheel.RUNS_AFTER) m_Pace = HURRIED;
    }

    /// <summary>Lights all slices again after a prize. The winning one stays under the flipper, where the next spin begins.</summary>
    public void Rest()
    {
        // If the pictures come very slowly, the wheel may still be turning.
        if (m_Spin is not null) Turn = m_Side * m_Spin.At(m_Spin.Seconds);
        m_Spin = null;
        Reset();
    }

    /// <summary>Shows the prizes of the wheel that this one replaces, until <see cref="Grow"/>.</summary>
    /// <param name="under">The slice at which that wheel has stopped.</param>
    public void BeginAt(IReadOnlyList<SpinningWheelSliceData> slices, int under)
    {
        Turn = -under * Slice;
        foreach (var (view, slice) in Slices.Zip(slices)) view.BeginAt(Reward.Preview(slice.Reward).Amount);
    }

    /// <summary>Darkens all slices, until <see cref="Brighten"/>.</summary>
    public void Darken()
    {
        foreach (var slice in Slices) slice.Dim(0);
    }

    /// <summary>Lets the slices come out of the dark.</summary>
    public void Brighten()
    {
        foreach (var slice in Slices) slice.Brighten(BRIGHTEN_SECONDS);
    }

    /// <summary>Darkens all slices but the best one, until <see cref="Grow"/>.</summary>
    public void ShowBest()
    {
        foreach (var slice in Slices)
        {
            slice.Light();
            if (!slice.IsBest) slice.Dim(0);
        }
    }

    public void Grow()
    {
        foreach (var slice in Slices)
        {
            slice.Light();
            slice.Grow();
        }
    }

    public override void Update()
    {
        if (m_Spin is not null)
        {
            m_Seconds += Stage.Current.Time.Delta * m_Pace;
            Turn = m_Side * m_Spin.At(m_Seconds);
            if (!HasLanded && m_Seconds >= SpinningWheel.LANDS_AFTER) Land();
            if (m_Seconds >= m_Spin.Seconds) m_Spin = null;
        }
        base.Update();
    }
}
