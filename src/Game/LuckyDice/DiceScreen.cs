using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>The table for the dice, where the player lays chips. Wins are booked before the cup tips over.</summary>
internal sealed class DiceScreen : SideGameScreen<LuckyDiceManager>, IDiceTable
{
    /// <summary>How the number of rolls that are left grows for a moment whenever it falls.</summary>
    private const float COUNT_SCALE = 1.25f, COUNT_SECONDS = 0.25f;

    private static readonly Dictionary<string, string> m_Refusals = new()
    {
        [LuckyDiceErrors.BETS_LIST_EMPTY] = "INVALID_BET_LUCKY_DICE",
        [LuckyDiceErrors.INVALID_BET] = "INVALID_BET_LUCKY_DICE",
        [LuckyDiceErrors.NOT_ENOUGH_CHIPS] = "NOT_ENOUGH_CHIPS_PERFORM_ACTION",
        [LuckyDiceErrors.LEVEL_TOO_LOW] = "LEVEL_TOO_LOW_PERFORM_ACTION",
        [LuckyDiceErrors.FREE_ROLL_COOLDOWN_ACTIVE] = "COOLDOWN_FREE_ROLL_STILL_ACTIVE",
    };

    private readonly DiceTray m_Tray;
    private readonly DiceBoard m_Board;
    private readonly RollShow m_Show;

    /// <summary>The padlock and the level that the player needs, to the left of the cup.</summary>
    private readonly Node m_Lock = new()
    {
        Anchor = new Vector2(0.5f, 1 / 3f),
        Position = new Vector2(-150, 484),
        Active = false,
        Content =
        {
            new Image("icons/lock", 130) { X = -130 },
            new Label(Text.Key("LEVEL_X_REQUIRED", ("LEVEL", $"{Dice.StartingLevel}")), TextLook.Title, 38)
            { X = 70, Size = new Vector2(260, 130), Wraps = true },
        },
    };

    /// <summary>The free chips that the player has to use first; null if there are none.</summary>
    private FreeRollLevel? m_Free;

    /// <summary>Messages appear where the dice lie, so that they cover no field.</summary>
    public DiceScreen(Action close) : base("dice/table", close, new PanelMessage(296) { Anchor = new Vector2(0.5f, 1 / 3f) })
    {
        m_Tray = new DiceTray(Lay);
        m_Board = new DiceBoard(Strip, Press, Clear, ChooseAuto);
        Panel.Inside.Add(m_Tray, m_Board, m_Lock, Message);
        Add(m_Show = new RollShow(m_Tray, m_Board, Panel));
        Add(new TurnWatch(close));
        m_Tray.Remember(Game.Rolls);
        Game.Table = this;
        if (Game.IsBusy) Begin();
        else if (Game.Bets.Count > 0)
        {
            Lay(Game.Bets);
            if (Game.IsFree) m_Free = Dice.FreeRollLevelInfo;
        }
        else if (Game.Rolls.Count > 0) m_Show.ShowLast(Game.Rolls[0]);
        Refresh();
    }

    private static LuckyDiceManager Dice => LuckyDiceManager.Instance;
    private static DiceGame Game => Dice.Game;

    private IEnumerable<LuckyDiceBet> Bets => m_Tray.Areas.Select(static area => area.Bet).OfType<LuckyDiceBet>();
    private long Total => m_Tray.Areas.Sum(static area => area.Total);

    protected override void Leave()
    {
        // When the program ends, the manager may already be gone.
        if (LuckyDiceManager.HasInstance && Game.Table == this) Game.Table = null;
        m_Show.Leave();
    }

    public void Begin()
    {
        Message.Hide();
        m_Tray.Reset();
        Lay(Game.Bets);
        if (Game.IsFree) m_Free = Dice.FreeRollLevelInfo;
        m_Board.Win = 0;
        Strip.IsLocked = true;
        m_Board.Clear.Interactable = m_Board.Auto.Interactable = false;
        m_Board.Show(Total, m_Free);
        ShowSeries();
    }

    public Task Show(LuckyDiceRoll roll, Reward? won)
    {
        ShowSeries();
        if (Game.Left > 0) m_Board.Auto.TweenScale(COUNT_SCALE, COUNT_SECONDS, Ease.OutBack).Repeat(2, Rounds.Yoyo).Replacing();
        return m_Show.Show(roll, won);
    }

    public void End(bool isFailed, LuckyDiceRoll? failed)
    {
        if (isFailed && (failed?.message != LuckyDiceErrors.NOT_ENOUGH_CHIPS || !OfferChips(Total)))
            Message.Say(Text.Key(failed is null ? "SOCIAL_SERVER_NO_CONNECTION" : m_Refusals.GetValueOrDefault(failed.message, "SOMETHING_WENT_WRONG_MESSAGE")));
        // If the player opened the table during a roll, the chips of that roll are still on the fields.
        if (!isFailed)
            foreach (var area in m_Tray.Areas) area.Clear();
        Strip.IsLocked = false;
        if (Strip.Selected != Dice.Stake) Strip.Show(Dice.Stake);
        ShowSeries();
        Refresh();
    }

    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, Refresh);

    protected override void Explain(bool isAsked) =>
        HelpMessage.Show(Text.Key("DICE_HELP_TITLE"), Text.Key("DICE_HELP_TEXT"), HelpPages.LUCKY_DICE, isAsked);

    private void Refresh()
    {
        // While a closed table is fading out, its chips must not be saved again.
        if (Game.IsBusy || Game.Table != this) return;
        m_Lock.Active = Dice.IsLocked;
        m_Tray.Grey = Dice.IsLocked ? 0.85f : 0;
        var (wasFree, free) = (m_Free is not null, Dice.FreeRollAvailable ? Dice.FreeRollLevelInfo : null);
        // Free chips disappear when the free roll has been used, so that the player doesn't pay for them.
        if (wasFree && free is null) ClearAreas();
        m_Free = free;
        var total = Total;
        // Chips that were laid before the free roll became available are removed, since a free roll allows only its own free chips.
        if (free is not null && total > 0
            && (!wasFree || total > free.chipsAmount * free.chipsValue || Bets.Any(bet => bet.chips.Exists(chip => chip.value != free.chipsValue))))
        {
            ClearAreas();
            total = 0;
            Message.Say(Text.Key("FREE_ROLL_AVAILABLE_BET_CLEARED"));
        }
        if (!Dice.IsLocked) Game.Save([.. Bets], m_Free is not null);
        var canRepeat = total == 0 && Game.LastBets.Count > 0 && m_Free is null;
        m_Board.Show(total, m_Free, canRepeat ? Game.LastBets.Sum(static bet => bet.chips.Sum(static chip => chip.value * chip.amount)) : 0);
        m_Board.Play.Text = Text.Key(canRepeat ? "DICE_REBET" : "DICE_PLAY");
        m_Board.Play.Interactable = true;
        // The grey button still works: it says what is missing.
        m_Board.Play.Paint(!Dice.IsLocked && (canRepeat || Missing == 0) ? "ui/btn_orange" : "ui/btn_grey");
        m_Board.Clear.Interactable = total > 0;
        m_Board.Auto.Interactable = total > 0 && m_Free is null;
    }

    /// <summary>The number of chips that the player has to lay before a roll: all free ones, or at least one.</summary>
    private long Missing => m_Free is { } free ? free.chipsAmount - Total / free.chipsValue : Total > 0 ? 0 : 1;

    private void SayLevel() => Message.Say(Text.Key("LUCKY_DICE_LOCKED_TEXT", ("LEVEL", $"{Dice.Config?.startingLevel}")));

    private void Lay(int sign)
    {
        if (Dice.IsLocked) SayLevel();
        if (Game.IsBusy || Dice.IsLocked) return;
        m_Tray.Reset();
        var area = m_Tray.Areas[sign];
        var chip = m_Free?.chipsValue ?? Strip.Selected;
        var most = m_Free is null ? Dice.Config!.betOptions[^1] : long.MaxValue;
        if (m_Free is not null ? Missing == 0 : area.Total >= most)
        {
            area.Refuse();
            Message.Say(Text.Key("MAXIMUM_BET_FOR_AREA"));
            return;
        }
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_INCREASE);
        area.Lay(chip, most);
        Refresh();
    }

    private void Lay(IReadOnlyList<LuckyDiceBet> bets)
    {
        foreach (var bet in bets) m_Tray.Areas[bet.index].Lay(bet);
    }

    private void Clear()
    {
        ClearAreas();
        Refresh();
    }

    private void ClearAreas()
    {
        foreach (var area in m_Tray.Areas) area.Clear();
    }

    /// <summary>Lets the player choose how often to roll with the same bet.</summary>
    private void ChooseAuto() => new FoldOutList<int>(
        [.. (Dice.Config?.autoplayOptions ?? []).OrderDescending()],
        new Vector2(210, 84),
        static (count, press) => new Button("ui/btn_blue_small", $"{count}×", press, 34) { Name = $"Auto{count}", Size = new Vector2(178, 76) },
        Roll)
    { Position = new Vector2(266, 144) }.Unfold(Panel.Inside);

    /// <summary>Rolls the dice, lays the last bet again, or ends a series.</summary>
    private void Press()
    {
        if (Game.IsBusy)
        {
            Game.Stop();
            ShowSeries();
        }
        else if (Dice.IsLocked) SayLevel();
        else if (Missing == 0) Roll();
        else if (m_Free is not null) Message.Say(Text.Key("FREE_ROLL_LAY", ("AMOUNT", $"{Missing}")));
        else if (Game.LastBets.Count == 0) Message.Say(Text.Key("LUCKY_DICE_BET_INFORMATION"));
        else
        {
            m_Tray.Reset();
            Lay(Game.LastBets);
            Refresh();
        }
    }

    /// <summary>Rolls with the chips on the fields. Players who can't pay for them are offered more chips instead.</summary>
    /// <param name="times">See <see cref="DiceGame.Play"/>.</param>
    private void Roll(int times = 0)
    {
        if (m_Free is not null || !OfferChips(Total)) Game.Play([.. Bets], m_Free is not null, times);
    }

    /// <summary>
    /// Shows during a roll how many more of a series are to come. The large button ends the series, and does nothing if none are left.
    /// </summary>
    private void ShowSeries()
    {
        var goesOn = Game.Left > 0;
        m_Board.Play.Interactable = goesOn;
        m_Board.Play.Text = Text.Key(goesOn ? "DICE_STOP" : "DICE_PLAY");
        m_Board.Play.Paint(goesOn ? "ui/btn_red" : "ui/btn_orange");
        m_Board.Auto.Text = goesOn ? $"{Game.Left}×" : Text.Key("DICE_AUTO");
    }
}
