using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>A chip with its value. If there is no drawing for a value, it is written on a plain chip.</summary>
public sealed class ChipPicture : Image
{
    /// <summary>The type size, width and height of a written value, as shares of the chip's width.</summary>
    private const float TYPE = 0.24f, ROOM = 0.44f, MIDDLE = 0.06f;

    /// <summary>The chip lies on the table, so that everything on it looks this much flatter.</summary>
    private const float FLAT = 0.72f;

    private static readonly Dictionary<long, string> m_Pictures = new()
    {
        [50] = "chips/chip_01_50",
        [200] = "chips/chip_02_200",
        [1_000] = "chips/chip_03_1k",
        [5_000] = "chips/chip_04_5k",
        [20_000] = "chips/chip_05_20k",
        [100_000] = "chips/chip_06_100k",
        [500_000] = "chips/chip_07_500k",
        [2_000_000] = "chips/chip_08_2m",
    };

    public ChipPicture(long value, float width) : base(m_Pictures.GetValueOrDefault(value, "chips/chip_plain"), width)
    {
        if (!m_Pictures.ContainsKey(value))
            Add(new Label(Amounts.ShortFormatNumber(value, 1_000), TextLook.DarkBold, TYPE * width)
            { Y = MIDDLE * width, Scale = new Vector2(1, FLAT), Smallest = 10, MaxWidth = ROOM * width });
    }
}
