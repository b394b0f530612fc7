using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Server.Wheels;

/// <summary>A kind of wheel: the slices of all are the same, but for how much of a currency lies on them.</summary>
/// <param name="Id">The number of its configuration.</param>
public sealed record WheelPlan(int Id, int Times)
{
    /// <summary>Chips are counted in prize units; of a hundred turns so many end there.</summary>
    private static readonly (string WinType, Prize Prize, int Weight)[] m_Slices =
    [
        (SpinningWheelSliceData.ULTRA, Prize.Chips(100), 1),
        (SpinningWheelSliceData.NONE, Prize.Chips(1), 17),
        (SpinningWheelSliceData.NONE, Prize.BoardMoney(5), 13),
        (SpinningWheelSliceData.NONE, Prize.Chips(2), 16),
        (SpinningWheelSliceData.BIG, Prize.Chips(10), 5),
        (SpinningWheelSliceData.NONE, Prize.BoardMoney(10), 8),
        (SpinningWheelSliceData.NONE, Prize.Chips(3), 14),
        (SpinningWheelSliceData.MEGA, Prize.Chips(25), 2),
        (SpinningWheelSliceData.NONE, Prize.Item(ItemIds.SPIN_TOKEN), 8),
        (SpinningWheelSliceData.NONE, Prize.Chips(4), 16),
    ];

    public static WheelPlan Daily { get; } = new(11, 1);
    public static WheelPlan Token { get; } = new(12, 3);

    /// <summary>Into this wheel the daily one turns after its free turn.</summary>
    public static WheelPlan Conversion { get; } = new(13, 5);

    /// <summary>The wheel that a token turns; null for what is no token.</summary>
    public static WheelPlan? Of(int token) => token switch
    {
        ItemIds.SPIN_TOKEN => Token,
        ItemIds.GOLDEN_SPIN_TOKEN => Conversion,
        _ => null,
    };

    public static int Size => m_Slices.Length;

    /// <param name="unit">What a prize unit is worth to the player.</param>
    /// <param name="slices">Fewer for tests.</param>
    public SpinningWheelConfigData Lay(long unit, int slices) => new()
    {
        Id = Id,
        Slices = [.. m_Slices.Take(slices)
            .Select((slice, i) => new SpinningWheelSliceData { Index = i, WinType = slice.WinType, Reward = Scaled(slice.Prize, unit) })],
    };

    /// <summary>Where the wheel comes to rest.</summary>
    public static int Draw(Random random, int slices)
    {
        var left = random.Next(m_Slices.Take(slices).Sum(static slice => slice.Weight));
        return Array.FindIndex(m_Slices, slice => (left -= slice.Weight) < 0);
    }

    private Prize Scaled(Prize prize, long unit) => prize.Type switch
    {
        Prize.CHIPS => Prize.Chips(prize.Value * Times * unit),
        Prize.BOARD_MONEY => Prize.BoardMoney(prize.Value * Times),
        _ => prize,
    };
}
