using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

/// <summary>A wheel with bright stripes, and the possible prizes on its slices.</summary>
internal sealed class MerryWheel : PrizeWheel<MerryWheelSlice>
{
    private const int LEAST_SLICES = 6;

    private readonly Image m_Hub = new("cups/wheel_hub", 231);

    /// <param name="prizes">The prizes in any order. If there are only a few, they are repeated until the wheel is full.</param>
    public MerryWheel(IEnumerable<long> prizes)
        : base(Lay([.. prizes.Distinct().OrderDescending()]), new Image("cups/wheel_ring", 937), new WheelLamps(12, 408)) => Add(m_Hub);

    public override float Turn { get => base.Turn; set => m_Hub.Rotation = -(base.Turn = value); }

    /// <summary>Returns how many degrees the wheel has to turn from its start until a prize is under the flipper.</summary>
    public float TurnTo(long prize) => 360 - Math.Max(0, Slices.ToList().FindIndex(slice => slice.Prize == prize)) * Slice;

    /// <summary>Puts large and small prizes next to each other. The large ones are painted in colours.</summary>
    private static MerryWheelSlice[] Lay(long[] prizes)
    {
        if (prizes.Length == 0) throw new ArgumentException("A wheel needs a prize.", nameof(prizes));
        var strong = (prizes.Length + 1) / 2;
        var slices = (LEAST_SLICES + prizes.Length - 1) / prizes.Length * prizes.Length;
        return
        [
            .. Enumerable.Range(0, slices)
                .Select(i => i % prizes.Length)
                .Select(i => i % 2 == 0 ? new MerryWheelSlice(prizes[i / 2], i / 2, slices) : new MerryWheelSlice(prizes[strong + i / 2], null, slices)),
        ];
    }
}
