/*
 * Turns an amount into piles of chip pictures and draws them, letting new chips drop in one by
 * one. Show asks ChipsCalculator for the piles and starts a single clock, m_Time. Draw runs
 * through the piles from left to right and numbers the chips across them, and DrawChip works out
 * from clock and number how far each has landed.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.Poker.View;

/// <summary>Piles of chips for one amount. The node stands where the piles do; chips are drawn, not made into nodes.</summary>
public sealed class PokerChipsStack(int lowestKind, float chipWidth) : Node
{
    private const float NEXT_PILE = 1.02f;

    /// <summary>How much higher each chip lies, in parts of the width.</summary>
    private const float THICKNESS = 13 / 128f;
    private const float SECONDS_PER_CHIP = 0.05f;
    private const float SECONDS_TO_LAND = 0.15f;

    /// <summary>
    /// The index is the kind number found in ChipsCalculator's piles, so the order here must match
    /// its kinds.
    /// </summary>
    private static readonly string[] m_Names =
    [
        "chips/chip_01_50", "chips/chip_02_100", "chips/chip_03_500", "chips/chip_04_1k", "chips/chip_05_5k", "chips/chip_06_25k",
        "chips/chip_07_100k", "chips/chip_08_1m", "chips/chip_09_10m", "chips/chip_10_50m", "chips/plaque_11_200m", "chips/plaque_12_1b",
        "chips/plaque_13_5b", "chips/plaque_14_20b",
    ];

    private readonly Picture m_Shadow = Stage.Current.Host.Pictures["fx/glow"];
    private Picture[][] m_Piles = [];
    /// <summary>
    /// The largest value means that no drop is running and all chips are drawn as landed.
    /// </summary>
    private float m_Time = float.MaxValue;

    public int ChipCount { get; private set; }

    /// <summary>From the left edge of the piles to the right one.</summary>
    public float PilesWidth => m_Piles.Length * chipWidth * NEXT_PILE;

    public static Picture PictureOf(int kind) => Stage.Current.Host.Pictures[m_Names[kind]];

    public void Show(long amount, bool instant)
    {
        // A drop still running from the last amount would go on writing m_Time for the new piles.
        Tween.Kill(this);
        m_Piles = [.. ChipsCalculator.GetChipsStack(amount, lowestKind).Select(static pile => pile.Select(PictureOf).ToArray())];
        ChipCount = m_Piles.Sum(static pile => pile.Length);
        m_Time = float.MaxValue;
        // The clock runs in real seconds. Three chips take 3 * 0.05 + 0.15 = 0.3 s; the last one
        // starts at 0.1 s and lands at 0.25 s.
        if (!instant && ChipCount > 0)
            Tween.Between(0, SECONDS_PER_CHIP * ChipCount + SECONDS_TO_LAND, SECONDS_PER_CHIP * ChipCount + SECONDS_TO_LAND,
                time => m_Time = time, Ease.Linear).Of(this).OnComplete(() => m_Time = float.MaxValue);
    }

    protected override void Draw(Painter painter)
    {
        var number = 0;
        for (var i = 0; i < m_Piles.Length; i++)
        {
            // Centres the row on the node: two piles of width 42 stand at -21.42 and 21.42.
            var x = (i - (m_Piles.Length - 1) / 2f) * chipWidth * NEXT_PILE;
            painter.Draw(m_Shadow, new Box(x - chipWidth * 0.6f, -chipWidth * 0.5f, chipWidth * 1.25f, chipWidth * 0.62f), "#00000070");
            for (var k = 0; k < m_Piles[i].Length; k++) DrawChip(painter, m_Piles[i][k], new Vector2(x, k * chipWidth * THICKNESS), number++);
        }
    }

    private void DrawChip(Painter painter, Picture picture, Vector2 at, int number)
    {
        // From 0 (not begun, not drawn) to 1 (lying). At 0.1 s chip number 1 has (0.1 - 0.05) /
        // 0.15, a third, and so hangs about 0.22 of a chip width above its place.
        var landed = Math.Clamp((m_Time - number * SECONDS_PER_CHIP) / SECONDS_TO_LAND, 0, 1);
        if (landed <= 0) return;
        // The height follows the picture's own proportions, so chips and plaques keep their shape
        // at the same width.
        var size = new Vector2(chipWidth, chipWidth * picture.Size.Y / picture.Size.X);
        at.Y += (1 - landed) * (1 - landed) * chipWidth / 2;
        painter.Draw(picture, new Box(at - size / 2, size), Colour.White.Fade(landed));
    }
}
