using System.Collections;
using Quillfern.Engine;
using Quillfern.Game.Bailout;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>Shows one roll after the other, from the cup to the chips that fly to the player.</summary>
internal sealed class RollShow(DiceTray tray, DiceBoard board, SidePanel panel) : Node, IUpdate
{
    private const float LAMPS_SECONDS = 0.5f, RESULT_SECONDS = 0.5f, WIN_SECONDS = 2.4f, AUTO_WIN_SECONDS = 1.2f, UNSEEN_SECONDS = 1;

    /// <summary>
    /// The height and scale of a win's banner. The banner covers the stakes, which are locked at that time, but none of the fields.
    /// </summary>
    private const float OVER_STAKES = 211, AS_LARGE_AS_STAKES = 0.5f;

    private Reward? m_Won;
    private TaskCompletionSource? m_Seen;

    /// <summary>The roll that is being shown; null for none.</summary>
    private LuckyDiceRoll? m_Flying;
    private Routine? m_Playing;

    private static DiceGame Game => LuckyDiceManager.Instance.Game;

    /// <returns>A task that ends when the player has seen the roll.</returns>
    public Task Show(LuckyDiceRoll roll, Reward? won)
    {
        (m_Won, m_Seen, m_Flying) = (won, new TaskCompletionSource(), roll);
        m_Playing = Run(Play(roll));
        return m_Seen.Task;
    }

    /// <summary>Shows the dice where the last roll has left them.</summary>
    public void ShowLast(LuckyDiceRoll roll)
    {
        tray.Show(roll.rolls);
        tray.Celebrate(roll);
        board.Win = roll.winnings.Sum(static won => won.winAmount);
        foreach (var (sign, area) in tray.Areas.Index()) area.ShowResult(roll.WonOn(sign), isOver: true);
    }

    /// <summary>Pays the win if the player leaves before the chips have flown.</summary>
    public void Leave()
    {
        if (m_Won is { } won) SideGamesHUDButton.Pay(won);
        m_Won = null;
        m_Seen?.TrySetResult();
    }

    public void Update()
    {
        if (m_Flying is null || !Stage.Current.Host.IsOutOfSight) return;
        m_Playing?.Stop();
        m_Playing = Run(ShowEnd(m_Flying));
    }

    private IEnumerator Play(LuckyDiceRoll roll)
    {
        yield return tray.Throw(roll.rolls);
        tray.Celebrate(roll, hops: true);
        tray.Light(roll.rolls);
        yield return new Seconds(LAMPS_SECONDS);
        SoundManager.Instance.PlaySound(m_Won is not null ? SoundNames.LUCKY_DICE_WIN : SoundNames.LUCKY_DICE_LOSE);
        foreach (var (sign, area) in tray.Areas.Index())
        {
            var win = roll.WonOn(sign);
            area.ShowResult(win);
            if (win is null) area.Clear(isSwept: true);
        }
        yield return new Seconds(RESULT_SECONDS);
        if (tray.Gather()) yield return new Seconds(DiceArea.SWEEP_SECONDS);
        if (m_Won is { } won)
        {
            board.Win = won.Amount;
            panel.ShowWin(won, OVER_STAKES, AS_LARGE_AS_STAKES);
            yield return new Seconds(Game.Left > 0 ? AUTO_WIN_SECONDS : WIN_SECONDS);
        }
        Finish();
    }

    /// <summary>Shows the result without any animation, since the game's window is out of sight.</summary>
    private IEnumerator ShowEnd(LuckyDiceRoll roll)
    {
        m_Flying = null;
        tray.Reset();
        ShowLast(roll);
        if (Game.Left > 0) yield return new Seconds(UNSEEN_SECONDS);
        Finish();
    }

    private void Finish()
    {
        m_Flying = null;
        panel.HideWin();
        tray.Remember(Game.Rolls);
        m_Won?.Fly();
        m_Won = null;
        foreach (var area in tray.Areas) area.Offer();
        m_Seen?.TrySetResult();
        if (Game.Left == 0) FreeCurrencyManager.Instance.OfferBailout();
    }
}
