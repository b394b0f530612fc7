using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.Game.Tower.Floors;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower;

/// <summary>The tower with its map and board. The server has decided and paid before anything moves.</summary>
internal sealed class TowerScreen : SideGameScreen<TowerManager>
{
    private const float TURN_SECONDS = 0.7f, WIN_SECONDS = 2.6f;

    /// <summary>The pitch of the sound for a right card at the first floor, and the one that it approaches at the top.</summary>
    private const float LOWEST = 0.95f, HIGHEST = 1.08f;

    private readonly TowerView m_Tower = new();
    private readonly TowerMap m_Map = new();
    private readonly TowerBoard m_Board;
    private readonly Busy m_Asking = new();
    private Reward? m_Won;
    private Routine? m_Celebration;
    private bool m_IsTurning, m_IsOver, m_HasLeft;

    public TowerScreen(Action close)
        : base("tower/night", close, new PanelMessage(TowerView.BOARD_TOP - 60) { Anchor = Anchors.Bottom }, Tower.CurrentRound?.Bet ?? 0)
    {
        if (!Tower.IsLocked) TowerManager.IsFirstSession = false;
        if (Tower.CurrentRound is { } round)
        {
            // The player knows the tower, maybe from another machine.
            (Tower.HasBeenShown, Tower.Difficulty) = (true, round.Difficulty);
            TipManager.Skip(TipId.TowerIntro, TipId.TowerLockedIntro);
        }
        m_Board = new TowerBoard(Strip, GoOn, ChooseDifficulty);
        Panel.Inside.Add(m_Tower, m_Map, m_Board, Message);
        m_Tower.Clicked = ExplainStart;
        Rebuild();
        // The tower must not miss anything while it waits for another popup to fade out.
        Hear(TowerEvents.OnTowerChanged, Refresh);
        HearAny(UserEvents.OnLevelChanged, Refresh);
    }

    private static TowerManager Tower => TowerManager.Instance;

    private bool IsBusy => m_Asking.IsOn || m_IsTurning;

    protected override void OnStart()
    {
        base.OnStart();
        ShowUnseen();
    }

    protected override void Leave()
    {
        m_HasLeft = true;
        Pay();
    }

    /// <summary>Mr Halvestra explains the rules when he is asked. At the first visit he has just spoken, so a message shows them.</summary>
    protected override void Explain(bool isAsked)
    {
        if (isAsked) TipManager.Instance.ShowTip(TipId.TowerInfo, force: true);
        else HelpMessage.Show(Text.Key("TOWER_HELP_TITLE"), Text.Key("TIP_TOWER_INFO"), HelpPages.TOWER, isAsked);
    }

    /// <summary>Explains how to begin, when the player presses the tower before a climb.</summary>
    private void ExplainStart()
    {
        if (Tower.CurrentRound is null && !IsBusy && !m_IsOver && !Tower.IsLocked) Message.Say(Text.Key("TOWER_OF_CHANCE_CLICK_PLAY"));
    }

    /// <summary>
    /// Shows the state that the server has reported. If a step is being shown, the view is updated at the end of that step instead.
    /// </summary>
    private void Refresh()
    {
        if (IsBusy) return;
        Rebuild();
        if (IsStarted) ShowUnseen();
    }

    /// <summary>Shows the manager's state. If the player already sees the tower, it travels to the floor to be played.</summary>
    private void Rebuild()
    {
        m_IsOver = false;
        EndCelebration();
        var round = Tower.CurrentRound;
        var difficulty = (round ?? Tower.Unseen?.Climb)?.Difficulty ?? Tower.Difficulty;
        m_Tower.Build(difficulty);
        m_Map.Build(difficulty.TotalRows);
        m_Tower.SinkTo(round?.Row ?? 0, isAtOnce: !IsStarted);
        ShowJackpot(Tower.IsLocked ? 0 : round?.Bet ?? Strip.Selected, difficulty);
        m_Board.OpensAt = Tower.IsLocked ? Tower.Configuration?.MinimumRequiredLevel : null;
        if (Tower.IsLocked) return;
        if (round is null)
        {
            m_Board.Offer(difficulty);
            return;
        }
        for (var row = 0; row < round.Row; row++) m_Tower.Floors[row].Light(round.Picks[row], isAtOnce: true);
        Deal(round, isAtOnce: !IsStarted);
    }

    /// <summary>Shows how the last climb has ended, if the panel closed before the player could see it.</summary>
    private void ShowUnseen()
    {
        if (m_HasLeft || Tower.Unseen is not { } end) return;
        var (turned, top) = (end.Climb.Picks, end.Climb.Difficulty.TotalRows);
        var passed = end.IsLost ? turned.Count - 1 : turned.Count;
        m_Tower.SinkTo(passed, isAtOnce: true);
        for (var row = 0; row < passed; row++) m_Tower.Floors[row].Light(turned[row], isAtOnce: true);
        if (end.IsLost) m_Tower.Floors[passed].Lay(turned[passed], isSafe: false);
        else if (passed == top) m_Tower.LightTop();
        else m_Tower.Floors[passed - 1].LightSign();
        m_Map.Show(passed < top ? passed : -1, passed);
        m_Board.ShowWin("TOWER_OF_CHANCE_TOTAL", end.Payout, isCounted: false);
        m_IsTurning = true;
        Run(End(end.Path, turned, end.IsLost));
    }

    /// <param name="isAtOnce">Whether the cards already lie there, because the panel opens during a climb.</param>
    private void Deal(TowerRound round, bool isAtOnce = false)
    {
        Message.Hide();
        if (!isAtOnce) SoundManager.Instance.PlaySound(SoundNames.TOWER_CARDS_DEALT);
        m_Tower.Floors[round.Row].Deal(Pick, isAtOnce);
        m_Map.Show(round.Row, round.Row);
        m_Board.Climb(round, isCounted: !isAtOnce);
    }

    protected override void OnStakeChosen()
    {
        m_Board.Offer(Tower.Difficulty);
        ShowJackpot(Tower.Stake, Tower.Difficulty);
    }

    private void ShowJackpot(long bet, TowerDifficultyConfiguration difficulty) => m_Map.Jackpot = m_Tower.Jackpot = difficulty.JackpotOf(bet);

    private void ChooseDifficulty() => new FoldOutList<TowerDifficultyConfiguration>(
        [.. (Tower.Configuration?.Difficulties ?? []).Where(static one => one != Tower.Difficulty).OrderByDescending(static one => one.DifficultyIndex)],
        new Vector2(470, 102),
        static (difficulty, press) => new TowerDifficultyLine(difficulty, press),
        difficulty =>
        {
            Tower.Difficulty = difficulty;
            Rebuild();
        })
    { Position = new Vector2(166, 262) }.Unfold(Panel.Inside);

    /// <summary>Begins a climb, or leaves it with the win.</summary>
    private async Task GoOn()
    {
        if (IsBusy) return;
        await m_Asking.During(() => Tower.CurrentRound is null ? Start() : CashOut());
    }

    private async Task Start()
    {
        // The first press only clears away the last climb, and costs nothing.
        if (m_IsOver)
        {
            EndCelebration();
            m_Board.Rest();
            if (await Waits.WaitForSeconds(m_Tower.Clean(), DestroyToken)) Rebuild();
            return;
        }
        if (OfferChips(Strip.Selected)) return;
        m_Board.Rest();
        Strip.IsLocked = true;
        var (isStarted, message) = await Tower.StartRound(Strip.Selected);
        if (m_HasLeft) return;
        Strip.IsLocked = false;
        Rebuild();
        if (isStarted) return;
        if (message != TowerAnswer.NOT_ENOUGH_BET_CHIPS) Message.Say(Text.Key("TOWER_OF_CHANCE_FAILED"));
        else if (!OfferChips(Strip.Selected)) Message.Say(Text.Key("TOWER_OF_CHANCE_NOT_ENOUGH_BET_CHIPS"));
    }

    private async Task CashOut()
    {
        if (Tower.CurrentRound is not { } round) return;
        var paid = await Tower.CashOut();
        if (paid is null)
        {
            if (!m_HasLeft) ShowFailed(round);
            return;
        }
        Win(paid.Payout);
        if (m_HasLeft) return;
        SoundManager.Instance.PlaySound(SoundNames.TOWER_CASH_OUT);
        m_Tower.Floors[round.Row].Clean();
        m_Tower.Floors[round.Row - 1].LightSign();
        m_IsTurning = true;
        Run(End(paid.CorrectPath, round.Picks, isLost: false));
    }

    private async void Pick(int tile)
    {
        if (IsBusy || Tower.CurrentRound is not { } round) return;
        m_Tower.Floors[round.Row].Interactable = false;
        m_Board.Rest();
        var turned = await m_Asking.During(() => Tower.SelectTile(tile));
        if (turned is { ReachedEnd: true }) Win(turned.Payout);
        if (m_HasLeft) return;
        if (turned is null) ShowFailed(round);
        else
        {
            m_IsTurning = true;
            Run(Show(round, tile, turned));
        }
    }

    /// <summary>
    /// Shows the state of the climb after a step without an answer. If that is still the state <paramref name="before"/> the step, the step
    /// has failed, and the player can try again. Otherwise only its answer was lost. If that step was the last one, the player hasn't seen how
    /// the climb has ended.
    /// </summary>
    private void ShowFailed(TowerRound before)
    {
        Rebuild();
        if (Tower.CurrentRound is not { } now) Message.Say(Text.Key("TOWER_CLIMB_OVER"));
        else if (now.Row == before.Row) Message.Say(Text.Key("TOWER_OF_CHANCE_FAILED"));
    }

    private IEnumerator Show(TowerRound round, int tile, TowerTileSelected turned)
    {
        SoundManager.Instance.PlaySound(SoundNames.TOWER_CARD_FLIPS_OVER);
        var floor = m_Tower.Floors[round.Row];
        floor.Turn(tile, turned.CorrectTileGuessed);
        yield return new Seconds(TURN_SECONDS);
        floor.Flash(turned.CorrectTileGuessed);
        if (turned.CorrectTileGuessed)
        {
            SoundManager.Instance.PlaySound(SoundNames.TOWER_CORRECT_GUESS, pitch: PitchOf(round));
            floor.Light(tile);
        }
        else
        {
            SoundManager.Instance.PlaySound(SoundNames.TOWER_INCORRECT_GUESS);
            m_Map.Miss();
        }
        if (Tower.CurrentRound is { } higher)
        {
            m_Tower.SinkTo(higher.Row);
            Deal(higher);
        }
        else
        {
            if (!turned.ReachedEnd) m_Board.ShowLoss();
            else
            {
                m_Board.ShowWin("TOWER_OF_CHANCE_TOTAL", turned.Payout);
                m_Tower.LightTop();
                m_Map.Show(-1, round.Difficulty.TotalRows);
                SoundManager.Instance.PlaySound(SoundNames.TOWER_CASH_OUT);
            }
            yield return End(turned.CorrectPath, [.. round.Picks, tile], isLost: !turned.ReachedEnd);
        }
        m_IsTurning = false;
    }

    private static float PitchOf(TowerRound round) => LOWEST + round.Row * (HIGHEST - LOWEST) / round.Difficulty.TotalRows;

    /// <summary>
    /// Shows which cards were safe, then the win, while the tower travels up to the lantern. The board's buttons are locked until the cards have
    /// been shown.
    /// </summary>
    private IEnumerator End(IReadOnlyList<TowerRow> path, IReadOnlyList<int> turned, bool isLost)
    {
        m_IsOver = true;
        m_Board.Rest();
        yield return new Seconds(m_Tower.Reveal(path, turned, isLost));
        Tower.Unseen = null;
        m_Tower.TravelUp(isLost ? turned.Count - 1 : turned.Count);
        if (m_Won is not null) m_Celebration = Run(Celebrate(m_Won));
        m_Board.Offer(Tower.Difficulty, again: true);
        m_IsTurning = false;
    }

    private IEnumerator Celebrate(Reward won)
    {
        SoundManager.Instance.PlaySound(SoundNames.TOWER_YOU_WON);
        Panel.ShowWin(won, TowerView.BOARD_TOP + 130);
        yield return new Seconds(WIN_SECONDS);
        EndCelebration();
    }

    /// <summary>Removes the banner, which would cover the cards of a new climb, and lets the chips fly.</summary>
    private void EndCelebration()
    {
        m_Celebration?.Stop();
        Panel.HideWin();
        Pay();
    }

    /// <summary>Prepares a win, which the player already has. The counter shows it only when the chips have flown there.</summary>
    private void Win(long payout)
    {
        m_Won = Reward.Of(Prize.Chips(payout), Text.Key("TOWER_WON")) with { From = new Vector2(-520, -60), Sound = SoundNames.TOWER_CHIPS_FLY };
        if (m_HasLeft) Pay();
    }

    private void Pay()
    {
        if (m_HasLeft && m_Won is { } won) SideGamesHUDButton.Pay(won);
        else m_Won?.Fly();
        m_Won = null;
    }
}
