using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Server.Wheels;

/// <summary>A kind of wheel. All kinds have the same slices, but with different amounts of chips and board money.</summary>
/// <param name="Id">The number of the wheel's configuration.</param>
public sealed record WheelPlan(int Id, int Times)
{
    /// <summary>The slices, with their chances in percent. Chips are counted in prize units.</summary>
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

    /// <summary>The golden wheel, into which the daily wheel changes after its free turn.</summary>
    public static WheelPlan Conversion { get; } = new(13, 5);

    /// <summary>Returns the wheel that a token turns; null if the item isn't a token.</summary>
    public static WheelPlan? Of(int token) => token switch
    {
        ItemIds.SPIN_TOKEN => Token,
        ItemIds.GOLDEN_SPIN_TOKEN => Conversion,
        _ => null,
    };

    public static int Size => m_Slices.Length;

    /// <param name="unit">The player's prize unit in chips.</param>
    /// <param name="slices">The number of slices, which tests can reduce.</param>
    public SpinningWheelConfigData Lay(long unit, int slices) => new()
    {
        Id = Id,
        Slices = [.. m_Slices.Take(slices).Select((slice, i) => new SpinningWheelSliceData
        {
            Index = i,
            WinType = slice.WinType,
            Chance = slice.Weight * 100 / WeightOf(slices),
            Reward = Scaled(slice.Prize, unit),
        })],
    };

    /// <summary>Returns the index of the slice at which the wheel stops.</summary>
    public static int Draw(Random random, int slices)
    {
        var left = random.Next(WeightOf(slices));
        return Array.FindIndex(m_Slices, slice => (left -= slice.Weight) < 0);
    }

    private static int WeightOf(int slices) => m_Slices.Take(slices).Sum(static slice => slice.Weight);

    private Prize Scaled(Prize prize, long unit) => prize.Type switch
    {
        Prize.CHIPS => Prize.Chips(prize.Value * Times * unit),
        Prize.BOARD_MONEY => Prize.BoardMoney(prize.Value * Times),
        _ => prize,
    };
}
