using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>The panel below the tray, with the stakes or free chips, and the buttons.</summary>
internal sealed class DiceBoard : Node
{
    private const float PALE = 0.42f, BESIDE_PILE = -90;

    private static readonly TextLook m_FreeLook = TextLook.Gold with { Name = "FreeStake", Top = "#D2EEFF", Bottom = "#5CB8EE" };

    private readonly Label m_Bet = new("", TextLook.Gold, 36) { Name = "DiceBet", MaxWidth = 220 };
    private readonly Label m_Win = new("0", TextLook.Gold, 36) { Name = "DiceWin", MaxWidth = 260 };
    private readonly Label m_BetWord = new("", TextLook.Soft, 26) { MaxWidth = 150 };
    private readonly Label m_FreeWords = new(Text.Key("FREE_ROLL"), TextLook.Title, 40) { Y = 20, MaxWidth = 450 };
    private readonly Label m_LeftToLay = new("", TextLook.Soft, 24) { Y = -24, MaxWidth = 450 };
    private readonly Node m_Free = new() { Y = 24, Active = false };
    private readonly Image m_Glow = new("fx/glow", 420) { Light = true, Tint = "#3CA6E290" };
    private readonly Node m_Pile = new() { Position = new Vector2(-170, -8) };

    public DiceBoard(ChipStrip strip, Action play, Action clear, Action auto)
    {
        (Anchor, Y, Size) = (Anchors.Bottom, 20, new Vector2(806, 316));
        (Strip, strip.Y) = (strip, 24);
        Play = new Button("ui/btn_orange", Text.Key("DICE_PLAY"), play, 44)
        { Name = "DicePlay", Anchor = Anchors.Bottom, Y = 22, Size = new Vector2(330, 104) };
        Clear = new Button("ui/btn_naked", Text.Key("DICE_CLEAR"), clear, 32)
        { Name = "DiceClear", Anchor = Anchors.BottomLeft, Position = new Vector2(28, 24), Size = new Vector2(184, 96) };
        Auto = new Button("ui/btn_blue", Text.Key("DICE_AUTO"), auto, 32)
        { Name = "DiceAuto", Anchor = Anchors.BottomRight, Position = new Vector2(-28, 24), Size = new Vector2(184, 96) };
        m_Free.Add(m_Glow, m_Pile, m_FreeWords, m_LeftToLay);
        var winWord = new Label(Text.Key("DICE_WIN"), TextLook.Soft, 26) { MaxWidth = 130 };
        Add(
            new Frame("ui/frame_panel") { Stretch = 0 }, Strip, m_Free, Clear, Play, Auto,
            new Row { Anchor = Anchors.TopLeft, Position = new Vector2(36, -18), Spacing = 14, Content = { m_BetWord, m_Bet } },
            new Row { Anchor = Anchors.TopRight, Position = new Vector2(-36, -18), Spacing = 14, Content = { winWord, m_Win } });
    }

    public ChipStrip Strip { get; }
    public new Button Clear { get; }
    public Button Play { get; }
    public Button Auto { get; }

    /// <summary>The look of amounts on the table. Free chips are blue.</summary>
    public static TextLook LookOfStake => LuckyDiceManager.Instance.Game.IsFree ? m_FreeLook : TextLook.Gold;

    public long Win { set => m_Win.Text = Amounts.Written(value); }

    /// <param name="free">The chips that the player can lay for free; null if the roll costs chips.</param>
    /// <param name="last">The sum of the last bet if the button lays that bet again; otherwise 0.</param>
    public void Show(long bet, FreeRollLevel? free, long last = 0)
    {
        m_BetWord.Text = Text.Key(free is null ? "DICE_BET" : "FREE_BET");
        m_Bet.Look = LookOfStake;
        (m_Bet.Text, m_Bet.Alpha) = (Amounts.Written(last > 0 ? last : bet), last > 0 ? PALE : 1);
        (Strip.Active, m_Free.Active) = (free is null && !LuckyDiceManager.Instance.IsLocked, free is not null);
        if (free is null) return;
        var left = free.chipsAmount - (int)(bet / free.chipsValue);
        m_Glow.X = left == 0 ? 0 : m_Pile.X;
        m_Pile.Clear();
        for (var i = 0; i < left; i++) m_Pile.Add(new ChipPicture(free.chipsValue, 104) { Y = i * 104 * 13 / 128f });
        // Without the pile, the words are in the middle, where the banner of a win covers them.
        foreach (var words in (ReadOnlySpan<Label>)[m_FreeWords, m_LeftToLay])
            (words.Pivot, words.X) = left == 0 ? (Anchors.Centre, 0) : (Anchors.Left, BESIDE_PILE);
        m_LeftToLay.Text = left == 0 ? Text.Key("FREE_ROLL_READY") : Text.Key("FREE_ROLL_LAY", ("AMOUNT", $"{left}"));
    }
}
