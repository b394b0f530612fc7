using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>A field of the table, with its sign and the chips that are laid on it.</summary>
internal sealed class DiceArea : Pressable
{
    private const int TALLEST_PILE = 6;
    private const float CHIP = 88, DISC = CHIP * 13 / 128, DIM = 0.6f;
    private const float FALL = 30, FALL_SECONDS = 0.2f, NEXT_CHIP = 0.05f, BRIGHT_SECONDS = 0.25f;

    /// <summary>Seconds in which the chips leave the field after a roll.</summary>
    public const float SWEEP_SECONDS = 0.33f;

    private static readonly TextLook m_FullLook = TextLook.Gold with { Name = "FullField", Top = "#FFB4A8", Bottom = "#F0605A" };
    private static readonly Vector2 m_PilePlace = new(54, -4);

    private readonly Action m_Lay;
    private readonly int m_Sign;
    private readonly SortedDictionary<long, int> m_Chips = [];
    private readonly List<(long Value, Image Chip)> m_Lying = [];
    private readonly Image m_Glow = new("fx/glow", 420) { Active = false, Light = true, Tint = "#FFC25EC0" };
    private readonly Image m_Picture;
    private readonly Node m_Pile = new() { Position = m_PilePlace }, m_Dots = new();
    private readonly Label m_Amount = new("", TextLook.Gold, 26) { MaxWidth = 80 };
    private readonly Frame m_Plate;

    public DiceArea(int sign, Action lay)
    {
        (m_Sign, m_Lay, Name) = (sign, lay, $"DiceArea{sign}");
        (Size, Position) = (new Vector2(222, 162), new Vector2((sign % 3 - 1) * 236, sign < 3 ? 8 : -168));
        m_Picture = new Image(DiceSigns.PictureOf(sign), 124);
        m_Plate = new Frame("ui/label") { Active = false, Size = new Vector2(92, 38), Position = new Vector2(54, -58), Content = { m_Amount } };
        Add(m_Glow, new Image("dice/area") { Tint = DiceSigns.ColourOf(sign) }, m_Picture, m_Pile, m_Plate, m_Dots);
    }

    public long Total => m_Chips.Sum(static chip => chip.Key * chip.Value);

    /// <summary>Whether the field has won in the roll that is being shown.</summary>
    public bool HasWon => m_Glow.Active;

    /// <summary>The chips on this field as a bet. Null if there are none.</summary>
    public LuckyDiceBet? Bet => m_Chips.Count == 0
        ? null
        : new() { index = m_Sign, chips = [.. m_Chips.Select(static chip => new LuckyDiceChips { value = chip.Key, amount = chip.Value })] };

    /// <param name="most">
    /// The limit for this field. If a chip would exceed it, one chip of exactly this value replaces the whole pile.
    /// </param>
    public void Lay(long chip, long most = long.MaxValue)
    {
        if (Total + chip > most)
        {
            m_Chips.Clear();
            chip = most;
        }
        m_Chips[chip] = m_Chips.GetValueOrDefault(chip) + 1;
        Show();
    }

    public void Lay(LuckyDiceBet bet)
    {
        m_Chips.Clear();
        foreach (var chip in bet.chips) m_Chips[chip.value] = chip.amount;
        Show();
    }

    public void Clear(bool isSwept = false)
    {
        m_Chips.Clear();
        if (!isSwept) Show();
        else m_Pile.TweenAlpha(0, SWEEP_SECONDS).OnComplete(Show);
        m_Pile.TweenX(isSwept ? 4 : m_PilePlace.X, isSwept ? SWEEP_SECONDS : 0).Replacing();
        m_Plate.Active = m_Glow.Active;
    }

    /// <summary>Moves the chips onto another field that has won.</summary>
    public void GiveTo(DiceArea other) =>
        m_Pile.TweenPosition(m_PilePlace + other.Position - Position, SWEEP_SECONDS, Ease.InOutQuad).OnComplete(() => m_Pile.Alpha = 0);

    /// <summary>Shows that the player can't lay any more chips on this field.</summary>
    public void Refuse()
    {
        m_Amount.Look = m_FullLook;
        m_Plate.TweenShake(0, 6, 54, 0.3f);
        this.DelayedAction(() => m_Amount.Look = DiceBoard.LookOfStake, 0.5f);
    }

    /// <summary>Lights a lamp, since one of the dice shows this sign.</summary>
    public void Light() => m_Dots.Add(new Image("wheel/bulb_lit", 34) { Position = new Vector2(-92 + 30 * m_Dots.Children.Count, 64) });

    /// <param name="won">
    /// What the field has paid. Its plate shows this instead of the stake, and keeps it until the next chip is laid. Null if the field has lost.
    /// </param>
    /// <param name="isOver">Whether the roll is over, so that the player can lay chips here again.</param>
    public void ShowResult(LuckyDiceWinning? won, bool isOver = false)
    {
        m_Glow.Active = won is not null;
        Alpha = won is not null || isOver ? 1 : DIM;
        if (won is null) return;
        m_Plate.Active = true;
        m_Amount.Look = TextLook.Gold;
        m_Amount.Text = "+" + Amounts.ShortFormatNumber(won.winAmount, 1_000);
        m_Pile.TweenScale(1.2f, 0.33f, Ease.OutBack);
    }

    /// <summary>Removes the chips and makes the field bright again. Its lamps stay on until the player lays the next chip.</summary>
    public void Offer()
    {
        Clear();
        this.TweenAlpha(1, BRIGHT_SECONDS).Replacing();
    }

    /// <summary>Prepares the field for the next roll.</summary>
    public void Reset()
    {
        Tween.Kill(this);
        m_Dots.Clear();
        (m_Glow.Active, m_Plate.Active, Alpha, m_Pile.Scale) = (false, Total > 0, 1, Vector2.One);
    }

    protected override void OnPress() => m_Lay();

    /// <summary>Updates the pile. Chips that are already there stay, and new ones drop onto them one after the other.</summary>
    private void Show()
    {
        Tween.Kill(m_Pile);
        (m_Pile.Alpha, m_Pile.Position) = (1, m_PilePlace);
        long[] values = [.. m_Chips.Reverse().SelectMany(static chip => Enumerable.Repeat(chip.Key, chip.Value)).Take(TALLEST_PILE)];
        var same = m_Lying.Zip(values).TakeWhile(static pair => pair.First.Value == pair.Second).Count();
        foreach (var (_, old) in m_Lying[same..]) old.Destroy();
        m_Lying.RemoveRange(same, m_Lying.Count - same);
        for (var i = same; i < values.Length; i++) m_Lying.Add((values[i], Drop(values[i], DISC * i, (i - same) * NEXT_CHIP)));
        m_Picture.Size = new Vector2(values.Length == 0 ? 124 : 112, 0);
        m_Picture.X = values.Length == 0 ? 0 : -48;
        m_Plate.Active = values.Length > 0;
        if (m_Plate.Active) (m_Amount.Look, m_Amount.Text) = (DiceBoard.LookOfStake, Amounts.ShortFormatNumber(Total, 1_000));
    }

    private Image Drop(long value, float height, float wait)
    {
        var chip = new ChipPicture(value, CHIP) { Position = new Vector2(Random.Shared.Next(-1, 2), height + FALL), Alpha = 0 };
        m_Pile.Add(chip);
        chip.TweenAlpha(1, FALL_SECONDS / 4).Delay(wait);
        chip.TweenY(height, FALL_SECONDS, Ease.InSine).Delay(wait);
        return chip;
    }
}
