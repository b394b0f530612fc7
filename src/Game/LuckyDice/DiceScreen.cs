using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Shop;
using Quillfern.Game.SideGames;
using Quillfern.Game.Ui;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.LuckyDice;

/// <summary>The dice beside the table. What is won is the player's before the cup tips over.</summary>
internal sealed class DiceScreen : Node
{
    private const float RESULT_SECONDS = 0.83f, WIN_SECONDS = 2.4f, AUTO_WIN_SECONDS = 1.2f;

    private static readonly Dictionary<string, string> m_Refusals = new()
    {
        [LuckyDiceErrors.NOT_ENOUGH_CHIPS] = "DICE_NOT_ENOUGH_CHIPS",
        [LuckyDiceErrors.LEVEL_TOO_LOW] = "DICE_LEVEL_TOO_LOW",
        [LuckyDiceErrors.FREE_ROLL_COOLDOWN_ACTIVE] = "DICE_FREE_ROLL_LATER",
    };

    private readonly DiceTray m_Tray;
    private readonly DiceBoard m_Board;
    private readonly PanelMessage m_Message = new(300) { Anchor = Anchors.Bottom };
    private readonly SidePanel m_Panel;
    private IReadOnlyList<LuckyDiceBet> m_Last = [];
    private Reward? m_Won;
    private int m_AutoLeft;
    private bool m_IsBusy, m_HasLeft;

    public DiceScreen(Action close)
    {
        Stretch = 0;
        m_Panel = new SidePanel("dice/table", close, Explain);
        m_Tray = new DiceTray(Lay);
        m_Board = new DiceBoard(Press, Clear, ChooseAuto);
        foreach (var part in (Node[])[m_Tray, m_Board, m_Message]) m_Panel.Inside.Add(part);
        Add(m_Panel);
        Refresh();
        if (Dice.Locked) TellLevel();
    }

    private static LuckyDiceManager Dice => LuckyDiceManager.Instance;

    /// <summary>Free chips are laid first, but never within a series.</summary>
    private static FreeRollLevel? Free => Dice.FreeRollAvailable ? Dice.FreeRollLevelInfo : null;

    private IEnumerable<LuckyDiceBet> Bets => m_Tray.Areas.Select(static area => area.Bet).OfType<LuckyDiceBet>();
    private long Total => m_Tray.Areas.Sum(static area => area.Total);

    /// <summary>The player goes; what he has won flies now at the latest.</summary>
    public void Leave()
    {
        (m_HasLeft, m_AutoLeft) = (true, 0);
        Pay();
    }

    protected override void OnEnable() => TimeEvents.OnSecondPassed += Refresh;
    protected override void OnDisable() => TimeEvents.OnSecondPassed -= Refresh;

    private static void Explain() => PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("DICE_HELP_TITLE"), Message = Text.Key("DICE_HELP_TEXT") });

    private void Refresh()
    {
        if (m_IsBusy) return;
        var (free, total) = (Free, Total);
        // Chips that were laid before the free ones came are paid for.
        if (free is not null && (total > free.chipsAmount * free.chipsValue || Bets.Any(bet => bet.chips.Exists(chip => chip.value != free.chipsValue))))
        {
            foreach (var area in m_Tray.Areas) area.Clear();
            total = 0;
            m_Message.Say(Text.Key("FREE_ROLL_AVAILABLE_BET_CLEARED"));
        }
        var canRepeat = total == 0 && m_Last.Count > 0 && free is null;
        m_Board.Show(total, free);
        m_Board.Play.Text = Text.Key(canRepeat ? "DICE_REBET" : "DICE_PLAY");
        m_Board.Play.Interactable = canRepeat || free is null ? !Dice.Locked : total == free.chipsAmount * free.chipsValue;
        m_Board.Clear.Interactable = total > 0;
        m_Board.Auto.Interactable = total > 0 && free is null;
    }

    private void TellLevel() => m_Message.Say(Text.Key("DICE_LOCKED", ("LEVEL", $"{Dice.Config?.startingLevel}")));

    private void Lay(int sign)
    {
        if (Dice.Locked) TellLevel();
        if (m_IsBusy || Dice.Locked) return;
        m_Tray.Reset();
        var (free, area) = (Free, m_Tray.Areas[sign]);
        var chip = free?.chipsValue ?? m_Board.Strip.Selected;
        if (free is not null ? Total >= free.chipsAmount * free.chipsValue : area.Total + chip > Dice.Config!.betOptions[^1])
        {
            area.Refuse();
            return;
        }
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_INCREASE);
        area.Lay(chip);
        Refresh();
    }

    private void Clear()
    {
        foreach (var area in m_Tray.Areas) area.Clear();
        Refresh();
    }

    private void ChooseAuto() => m_Panel.Inside.Add(new AutoRollList(Dice.Config?.autoplayOptions ?? [], count =>
    {
        m_AutoLeft = count;
        Throw();
    }));

    /// <summary>Throws, lays the last bet again, or ends a series.</summary>
    private void Press()
    {
        if (m_AutoLeft > 0) m_AutoLeft = 0;
        else if (m_IsBusy) return;
        else if (Total > 0) Throw();
        else if (m_Last.Count == 0) m_Message.Say(Text.Key("DICE_LAY_FIRST"));
        else
        {
            m_Tray.Reset();
            foreach (var bet in m_Last) m_Tray.Areas[bet.index].Lay(bet);
            Refresh();
        }
    }

    private async void Throw()
    {
        m_IsBusy = true;
        var (bets, isFree) = (Bets.ToArray(), Free is not null);
        m_Tray.Reset();
        m_Board.Win = 0;
        m_Board.Strip.IsLocked = true;
        m_Board.Clear.Interactable = m_Board.Auto.Interactable = false;
        ShowSeries();
        var roll = await Dice.Roll(bets, isFree);
        if (roll is { success: true } && roll.winnings.Sum(static won => won.winAmount) is > 0 and var chips)
            m_Won = Reward.Of(Prize.Chips(chips), Text.Key("DICE_WON")) with { From = new Vector2(-520, 20) };
        if (m_HasLeft)
        {
            Pay();
            return;
        }
        if (roll is { success: true })
        {
            if (!isFree) m_Last = bets;
            Run(Show(roll, isFree));
            return;
        }
        if (roll?.message != LuckyDiceErrors.NOT_ENOUGH_CHIPS || !ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, bets.Sum(static bet => bet.Total))))
            m_Message.Say(Text.Key(roll is null ? "DICE_NO_LINE" : m_Refusals.GetValueOrDefault(roll.message, "DICE_FAILED")));
        m_AutoLeft = 0;
        Rest();
    }

    private IEnumerator Show(LuckyDiceRoll roll, bool isFree)
    {
        yield return m_Tray.Throw(roll.rolls);
        SoundManager.Instance.PlaySound(roll.winnings.Count > 0 ? SoundNames.LUCKY_DICE_WIN : SoundNames.LUCKY_DICE_LOSE);
        m_Board.Win = m_Won?.Amount ?? 0;
        foreach (var (sign, area) in m_Tray.Areas.Index())
        {
            var isWon = roll.winnings.Exists(won => won.index == sign);
            area.ShowResult(isWon);
            if (!isWon) area.Clear(isSwept: true);
        }
        yield return new Seconds(RESULT_SECONDS);
        if (m_Won is { } won)
        {
            var banner = m_Panel.ShowWin(won, 432);
            yield return new Seconds(m_AutoLeft > 1 ? AUTO_WIN_SECONDS : WIN_SECONDS);
            banner.Destroy();
            Pay();
        }
        foreach (var area in m_Tray.Areas) area.Clear();
        if (m_AutoLeft > 1 && !isFree)
        {
            m_AutoLeft--;
            m_Tray.Reset();
            foreach (var bet in m_Last) m_Tray.Areas[bet.index].Lay(bet);
            Throw();
            yield break;
        }
        m_AutoLeft = 0;
        Rest();
    }

    private void Rest()
    {
        m_IsBusy = m_Board.Strip.IsLocked = false;
        m_Board.Play.Paint("ui/btn_orange");
        m_Board.Auto.Text = Text.Key("DICE_AUTO");
        Refresh();
    }

    /// <summary>While dice fly the large button rests, or ends the series.</summary>
    private void ShowSeries()
    {
        m_Board.Play.Interactable = m_AutoLeft > 0;
        if (m_AutoLeft == 0) return;
        m_Board.Play.Text = Text.Key("DICE_STOP");
        m_Board.Play.Paint("ui/btn_red");
        m_Board.Auto.Text = $"{m_AutoLeft}×";
    }

    private void Pay()
    {
        m_Won?.Fly();
        m_Won = null;
    }
}
