using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;

namespace Quillfern.GameBase.Tables.View;

/// <summary>Piles of chips for one amount. The chips are drawn directly, without a node for each.</summary>
public sealed class PokerChipsStack(int lowestKind, float chipWidth, int mostPiles) : Node
{
    private const float NEXT_PILE = 1.02f;

    /// <summary>How much higher each chip lies than the one below, as a share of its width.</summary>
    private const float THICKNESS = 13 / 128f;
    private const float SECONDS_PER_CHIP = 0.03f;
    private const float SECONDS_TO_LAND = 0.15f;
    private const float AT_REST = float.MaxValue;

    private static readonly string[] m_Names =
    [
        "chips/chip_00_25", "chips/chip_01_50", "chips/chip_02_200", "chips/chip_03_1k", "chips/chip_04_5k", "chips/chip_05_20k",
        "chips/chip_06_100k", "chips/chip_07_500k", "chips/chip_08_2m", "chips/chip_09_10m", "chips/chip_10_50m", "chips/plaque_11_200m",
        "chips/plaque_12_1b", "chips/plaque_13_5b", "chips/plaque_14_20b",
    ];

    private readonly Picture m_Shadow = Stage.Current.Host.Pictures["fx/glow"];
    private List<List<int>> m_Kinds = [];
    private Picture[][] m_Piles = [];
    private int[] m_Standing = [];
    private float m_Time = AT_REST;

    /// <summary>The number of chips in the piles, and how many of them have already been taken away.</summary>
    private int m_Count, m_Gone;

    public long Amount { get; private set; }

    /// <summary>The kinds of all chips in the piles, the highest first.</summary>
    public IEnumerable<int> Kinds => m_Kinds.SelectMany(static pile => pile);

    /// <summary>The width of all piles together.</summary>
    public float PilesWidth => m_Piles.Length * chipWidth * NEXT_PILE;

    /// <summary>Returns how wide the piles of an amount would be.</summary>
    public float WidthOf(long amount) => ChipsCalculator.GetChipsStack(amount, lowestKind, mostPiles).Count * chipWidth * NEXT_PILE;

    /// <param name="flat">Whether the chip is seen from above, as it is in flight.</param>
    public static string PictureOf(int kind, bool flat = false) => flat ? m_Names[kind] + "_flat" : m_Names[kind];

    /// <param name="instant">If false, new chips drop onto the piles one after the other.</param>
    public void Show(long amount, bool instant)
    {
        if (amount == Amount && m_Gone == 0) return;
        Tween.Kill(this);
        (Amount, m_Time, m_Gone) = (amount, AT_REST, 0);
        var before = m_Piles;
        m_Kinds = ChipsCalculator.GetChipsStack(amount, lowestKind, mostPiles);
        m_Piles = [.. m_Kinds.Select(static pile => pile.Select(static kind => Stage.Current.Host.Pictures[PictureOf(kind)]).ToArray())];
        m_Count = m_Piles.Sum(static pile => pile.Length);
        if (instant || m_Count == 0) return;
        // The lowest chip of a new pile doesn't drop, since it has just been pushed to this place.
        m_Standing = [.. m_Piles.Select((_, i) => i < before.Length ? before[i].Length : 1)];
        var seconds = SECONDS_PER_CHIP * m_Piles.Max(static pile => pile.Length) + SECONDS_TO_LAND;
        Tween.Between(0, seconds, seconds, time => m_Time = time, Ease.Linear).Of(this).OnComplete(() => m_Time = AT_REST);
    }

    /// <summary>Takes all chips away one by one, the smallest first.</summary>
    /// <param name="interval">Seconds between one chip and the next.</param>
    public void TakeAway(float interval)
    {
        Tween.Kill(this);
        m_Time = AT_REST;
        Tween.Between(0f, m_Count, m_Count * interval, gone => m_Gone = (int)gone + 1, Ease.Linear).Of(this).OnComplete(() => Show(0, instant: true));
    }

    protected override void Draw(Painter painter)
    {
        var left = m_Count - m_Gone;
        for (var i = 0; i < m_Piles.Length && left > 0; i++)
        {
            var x = (i - (m_Piles.Length - 1) / 2f) * chipWidth * NEXT_PILE;
            painter.Draw(m_Shadow, new Box(x - chipWidth * 0.7f, -chipWidth * 0.62f, chipWidth * 1.5f, chipWidth * 0.8f), "#04141088");
            // Every third chip lies a little askew, as if a hand had put it there.
            for (var k = 0; k < m_Piles[i].Length && left > 0; k++, left--)
                DrawChip(painter, m_Piles[i][k], new Vector2(x + (k % 3 == 2 ? 1 : 0), k * chipWidth * THICKNESS), m_Time == AT_REST ? -1 : k - m_Standing[i]);
        }
    }

    /// <param name="number">
    /// The chip's number among the new ones of its pile, from 0. Negative for a chip that already lies in the pile.
    /// </param>
    private void DrawChip(Painter painter, Picture picture, Vector2 at, int number)
    {
        var landed = number < 0 ? 1 : Math.Clamp((m_Time - number * SECONDS_PER_CHIP) / SECONDS_TO_LAND, 0, 1);
        if (landed <= 0) return;
        var size = new Vector2(chipWidth, chipWidth * picture.Size.Y / picture.Size.X);
        at.Y += (1 - landed) * (1 - landed) * chipWidth / 2;
        painter.Draw(picture, new Box(at - size / 2, size), Colour.White.Fade(landed));
    }
}
