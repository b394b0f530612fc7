using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower;

/// <summary>
/// The panel at the foot of the tower. Before a climb, the player chooses stake and difficulty here. During a climb, the panel shows the
/// amount that they get for leaving.
/// </summary>
internal sealed class TowerBoard : Node
{
    private const float COUNT_SECONDS = 0.5f, LOSS_SECONDS = 0.53f, BLINK_SECONDS = 0.667f;

    private static readonly Colour m_Lost = "#F0605A";

    private readonly Label m_Bet = new("", TextLook.Gold, 36) { Name = "TowerBet", MaxWidth = 260 };
    private readonly Label m_Win = new("", TextLook.Gold, 36) { Name = "TowerWin", MaxWidth = 260 };
    private readonly Label m_WinWord = new("", TextLook.Soft, 26) { MaxWidth = 130 };
    private readonly Node m_Choice = new() { Y = 20 }, m_Hint = new() { Y = 20, Active = false };
    private readonly Label m_Pick = new(Text.Key("TOWER_OF_CHANCE_PICK_A_CARD"), TextLook.Title, 44) { MaxWidth = 700 };
    private readonly Label m_Below = new("", TextLook.Soft, 24) { MaxWidth = 700 };
    private readonly Label m_OrTake = new(Text.Key("TOWER_OR_TAKE"), TextLook.Soft, 24) { MaxWidth = 700 };
    private readonly Button m_Difficulty;
    private readonly Label m_Safe = new("", TextLook.Soft, 22) { Position = new Vector2(234, -42), MaxWidth = 300 };
    private readonly Label m_OpensAt = new("", TextLook.Title, 38) { Y = -64, MaxWidth = 720 };
    private readonly Node m_Open = new() { Stretch = 0 }, m_Shut;
    private long m_Won;

    /// <param name="main">Begins the climb, or ends it.</param>
    public TowerBoard(ChipStrip strip, Func<Task> main, Action chooseDifficulty)
    {
        (Anchor, Y, Size) = (Anchors.Bottom, 20, new Vector2(806, 342));
        m_Difficulty = new Button("ui/btn_naked_small", "", chooseDifficulty, 30)
        { Name = "TowerDifficulty", Size = new Vector2(280, 76), Position = new Vector2(234, 18) };
        (Strip, strip.X) = (strip, -150);
        Main = new Button("ui/btn_orange", "", main, 44) { Name = "TowerMain", Anchor = Anchors.Bottom, Y = 22, Size = new Vector2(520, 104) };
        m_Choice.Add(Strip, m_Difficulty, m_Safe);
        m_Hint.Add(new Column
        {
            Pivot = Anchors.Bottom,
            Y = -47,
            Content = { m_Pick, m_OrTake, m_Below },
        });
        foreach (var part in (Node[])[m_Choice, m_Hint, Main,
            new Row
            {
                Anchor = Anchors.TopLeft,
                Position = new Vector2(36, -18),
                Spacing = 14,
                Content = { new Label(Text.Key("TOWER_OF_CHANCE_BET"), TextLook.Soft, 26) { MaxWidth = 110 }, m_Bet },
            },
            new Row { Anchor = Anchors.TopRight, Position = new Vector2(-36, -18), Spacing = 14, Content = { m_WinWord, m_Win } }]) m_Open.Add(part);
        Add(new Frame("ui/frame_panel") { Stretch = 0 });
        Add(m_Open);
        Add(m_Shut = new Node { Active = false, Content = { new Image("icons/lock", 96) { Y = 46 }, m_OpensAt } });
    }

    public ChipStrip Strip { get; }
    public Button Main { get; }

    /// <summary>The level that the player still has to reach; null if the tower is open to them.</summary>
    public int? OpensAt
    {
        set
        {
            (m_Open.Active, m_Shut.Active) = (value is null, value is not null);
            m_OpensAt.Text = Text.Key("TOWER_OF_CHANCE_LOCKED_TEXT", ("LEVEL", $"{value}"));
        }
    }

    /// <summary>Shows the choices before a climb.</summary>
    /// <param name="again">Whether the last climb is still in sight. The player first has to clear it away, and can choose nothing until then.</param>
    public void Offer(TowerDifficultyConfiguration difficulty, bool again = false)
    {
        (m_Choice.Active, m_Hint.Active, m_Choice.Interactable) = (true, false, true);
        (Strip.IsLocked, m_Difficulty.Interactable) = (again, !again);
        m_Difficulty.Text = NameOf(difficulty);
        m_Safe.Text = SafeOf(difficulty);
        (Main.Interactable, Main.Text) = (true, Text.Key(again ? "TOWER_OF_CHANCE_REPLAY" : "TOWER_OF_CHANCE_PLAY"));
        m_Bet.Text = Amounts.Written(Strip.Selected);
        if (!again) ShowWin("TOWER_OF_CHANCE_JACKPOT", difficulty.JackpotOf(Strip.Selected), isCounted: false);
    }

    /// <summary>
    /// Shows the state of a climb. On the first floor, the invitation to pick a card blinks. Until the player has passed that floor, the label for
    /// the win keeps showing what the top pays.
    /// </summary>
    /// <param name="isCounted">See <see cref="ShowWin"/>.</param>
    public void Climb(TowerRound round, bool isCounted)
    {
        (m_Choice.Active, m_Hint.Active) = (false, true);
        var hasWon = m_OrTake.Active = round.Row > 0;
        m_Below.Text = SafeOf(round.Difficulty);
        m_Bet.Text = Amounts.Written(round.Bet);
        Main.Interactable = hasWon;
        Main.Text = hasWon ? Text.Key("TOWER_CASH_OUT_X", ("AMOUNT", Amounts.Written(round.Payout))) : Text.Key("TOWER_OF_CHANCE_CASH_OUT");
        Tween.Kill(m_Pick);
        m_Pick.Alpha = m_OrTake.Alpha = 1;
        if (!hasWon) m_Pick.TweenAlpha(0, BLINK_SECONDS, Ease.Linear).Forever(Rounds.Yoyo);
        if (!hasWon && !m_WinWord.Text.IsEmpty) return;
        if (round.Row == 1) m_Won = 0;
        ShowWin("TOWER_OF_CHANCE_TOTAL", round.Payout, isCounted);
    }

    /// <summary>Locks the panel's buttons while something is shown, and hides the invitation to pick a card.</summary>
    public void Rest()
    {
        m_Choice.Interactable = Main.Interactable = false;
        Tween.Kill(m_Pick);
        m_Pick.Alpha = m_OrTake.Alpha = 0;
    }

    /// <param name="isCounted">Whether the amount is counted up if it has risen.</param>
    public void ShowWin(string word, long amount, bool isCounted = true)
    {
        m_WinWord.Text = Text.Key(word);
        if (isCounted && amount > m_Won) m_Win.CurrencyCountTo(m_Won, amount, COUNT_SECONDS);
        else
        {
            Tween.Kill(m_Win);
            (m_Win.Text, m_Win.Colour) = (Amounts.Written(amount), Colour.White);
        }
        m_Won = amount;
    }

    /// <summary>Lets the total drop to 0 in red after a wrong card. The red fades.</summary>
    public void ShowLoss()
    {
        ShowWin("TOWER_OF_CHANCE_TOTAL", 0);
        Tween.Between(m_Lost, Colour.White, LOSS_SECONDS, colour => m_Win.Colour = colour).Of(m_Win);
    }

    internal static Text NameOf(TowerDifficultyConfiguration difficulty) => Text.Key(difficulty.DifficultyName.ToUpperInvariant());

    internal static Text SafeOf(TowerDifficultyConfiguration difficulty) =>
        Text.Key(
            difficulty.InformationLanguageKey,
            ("SAFECARDS", $"{difficulty.SafeTilesPerRow}"),
            ("TOTALCARDS", $"{difficulty.TilesPerRow}"));
}
