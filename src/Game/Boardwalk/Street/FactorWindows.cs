using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>
/// Small windows above the tiles, as on an old slot machine. Numbers run through each window until it stops at the factor by which the tile
/// multiplies its payment. The window above the start says "Jackpot", until the piece passes the start and is paid by a factor there, too.
/// </summary>
/// <param name="dice">The material of the dice, which decides the colour of the windows.</param>
/// <param name="values">All factors that can occur.</param>
public sealed class FactorWindows(string dice, int tiles, IReadOnlyList<int> values)
{
    /// <summary>Seconds for which a running window shows each factor, before the first throw and during throws.</summary>
    private const float EACH_WAITING = 0.175f, EACH_THROWN = 0.075f;

    private const float POP_SECONDS = 0.36f, POP = 0.3f, LEAVE_SECONDS = 0.2f, FLASH_SECONDS = 0.7f;
    private const float HEIGHT = 2.6f, JACKPOT_HEIGHT = 3.2f;
    private const int SOUNDS = 3;
    private const int START = 0;

    private readonly string[] m_Words = [.. values.Select(WordFor)];
    private readonly int[] m_Ranked = [.. values.Order()];
    private readonly int[] m_Stopped = new int[tiles];
    private readonly string[] m_StoppedWords = new string[tiles];
    private readonly double[] m_StoppedAt = new double[tiles];
    private float m_SecondsEach = EACH_WAITING;
    private int m_Paying = -1;
    private bool m_IsPaying, m_HasPassedStart;
    private double m_ChangedAt;

    public string Dice => dice;

    /// <summary>The colour of the light around the player's piece.</summary>
    public Colour Glow { get; } = DeluxeDice.GlowOf(dice);

    private static double Now => Stage.Current.Time.Scaled;

    /// <summary>How far the windows have followed the last <see cref="Appear"/>, <see cref="Pay"/> or <see cref="Rest"/>, 0 to 1.</summary>
    private float Way => (float)Math.Clamp((Now - m_ChangedAt) / LEAVE_SECONDS, 0, 1);

    /// <summary>Whether a tile is paying now.</summary>
    public bool IsPaying(int tile) => m_IsPaying && tile == m_Paying;

    public bool IsJackpot(int tile) => tile == START && !m_HasPassedStart;

    /// <summary>Returns the factor that a tile's window shows now.</summary>
    public string WordOf(int tile) => m_Stopped[tile] > 0 ? m_StoppedWords[tile]
        // Each window starts with another factor, so that neighbours differ.
        : m_Words.Length > 0 ? m_Words[(int)(Now / m_SecondsEach + tile * 7) % m_Words.Length]
        : "x1";

    /// <summary>
    /// Returns the size of a tile's window: usually 1, and more for a moment after it has stopped. While one tile pays, the other windows
    /// disappear.
    /// </summary>
    public float ScaleOf(int tile)
    {
        var way = tile == m_Paying ? 1 : Way;
        return PopOf(tile) * (m_IsPaying && tile != m_Paying ? 1 - way : way);
    }

    /// <summary>
    /// Returns how high a window hangs above its tile, in units of space. "Jackpot" hangs higher than the others, and comes down to them
    /// while it pays, to make room for the amount.
    /// </summary>
    public float HeightOf(int tile)
    {
        if (!IsJackpot(tile)) return HEIGHT;
        return m_Paying != tile ? JACKPOT_HEIGHT : float.Lerp(JACKPOT_HEIGHT, HEIGHT, m_IsPaying ? Way : 1 - Way);
    }

    /// <summary>
    /// Returns how brightly a tile's window flashes, 0 to 1. It flashes when it stops, the more the higher its factor is, and with full
    /// strength when its tile pays.
    /// </summary>
    public float FlashOf(int tile)
    {
        var left = m_Stopped[tile] == 0 ? 0 : 1 - (float)((Now - m_StoppedAt[tile]) / FLASH_SECONDS);
        return left <= 0 ? 0 : left * (m_IsPaying && tile == m_Paying ? 1 : StrengthOf(m_Stopped[tile]));
    }

    /// <param name="delay">Seconds for which the windows are still hidden.</param>
    public void Appear(float delay) => m_ChangedAt = Now + delay;

    /// <param name="order">How many windows have stopped before this one in the same roll.</param>
    public void Stop(int tile, int factor, int order)
    {
        (m_Stopped[tile], m_StoppedWords[tile]) = (factor, WordFor(factor));
        // "Jackpot" doesn't change, and lights up only when the piece stops on the start.
        if (!IsJackpot(tile)) m_StoppedAt[tile] = Now;
        if (order < SOUNDS) SoundManager.Instance.PlaySound(SoundNames.PAID_ROLL_MULTIPLIER_SPINNER_END + (order + 1), oneShot: true);
    }

    /// <summary>Shows the start's factor when the piece passes the start, and the jackpot when it stops there.</summary>
    public void ReachStart(bool isPassing)
    {
        m_HasPassedStart = isPassing;
        if (isPassing) m_StoppedAt[START] = Now;
    }

    /// <summary>Highlights the window of a tile that pays, and hides the others until <see cref="Rest"/>.</summary>
    public void Pay(int tile) => (m_Paying, m_IsPaying, m_ChangedAt, m_StoppedAt[tile]) = (tile, true, Now, Now);

    public void Rest() => (m_IsPaying, m_ChangedAt) = (false, Now);

    public void Start()
    {
        Array.Clear(m_Stopped);
        (m_SecondsEach, m_HasPassedStart) = (EACH_THROWN, false);
    }

    private static string WordFor(int factor) => $"x{Amounts.ShortFormatNumber(factor, 1_000)}";

    /// <summary>Returns how brightly a window flashes when it stops at a factor: fully at one of the highest.</summary>
    private float StrengthOf(int factor) => (Array.IndexOf(m_Ranked, factor) / Math.Max(1f, m_Ranked.Length - 1)) switch
    {
        >= 0.8f => 1,
        >= 0.2f => 0.6f,
        _ => 0.3f,
    };

    private float PopOf(int tile) => m_Stopped[tile] == 0 ? 1 : 1 + POP * (1 - Ease.OutBack.At((float)Math.Min(1, (Now - m_StoppedAt[tile]) / POP_SECONDS)));
}
