using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>
/// Notices when the chips in the player's purse bring them to another <see cref="ChipStatusTier"/>, and says so when nothing else is on the
/// screen. Changes during a game count only at its end.
/// </summary>
public sealed class ChipStatusManager : PlayerManager<ChipStatusManager>
{
    private bool m_HasStatusSet;

    public readonly Event Changed = new();

    public ChipStatusTier? CurrentClientChipStatus { get; private set; }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Begin);
        Hear(TimeEvents.OnSecondPassed, () => Refresh(Unasked.LobbyChange));
        Hear(SceneLoadEvents.OnSceneReady, RefreshNext);
        HearAny(PopupEvents.OnPopupClosed, RefreshNext);
        Hear(Wallet.Instance.Shown, RefreshNext);
    }

    /// <summary>
    /// Records the player's tier right after the log-in, so that a win from the day's first wheel can already change it. If the player
    /// still sits at a table, a part of their chips is missing. The tier is then corrected after the game, without a popup.
    /// </summary>
    private void Begin(GameData data)
    {
        (CurrentClientChipStatus, m_HasStatusSet) = (ChipStatusTier.Of(Wallet.Instance.Chips), data.Told.Tables.Count == 0);
        Changed.Raise();
    }

    /// <summary>
    /// Refreshes the tier as soon as all queued popups have been closed and all chips have landed. Letters and reminders wait for the queue,
    /// so the popup about a new tier doesn't cover them.
    /// </summary>
    private void RefreshNext()
    {
        if (Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && ChipStatusTier.Of(Wallet.Instance.Chips) != CurrentClientChipStatus)
            PopupManager.Instance.EnqueuePopup(() => Refresh(Unasked.QueuedPopup), Arrival.Announcement);
    }

    /// <param name="reason">A queued popup doesn't wait for the introductions behind it, which may be dropped without another event.</param>
    private void Refresh(Unasked reason)
    {
        // A restart ends this manager, but the queue may still call it after the next player's log-in.
        if (IsDestroyed) return;
        // The tier stays as it is while the player isn't in the lobby, a popup is open or waiting, or some chips may still be at a table or
        // flying to the purse.
        if (!Attention.IsFreeFor(reason) || GamesController.Instance.IsPlaying || GamesController.Instance.AwaitsChips
            || Wallet.Instance.ShownChips != Wallet.Instance.Chips)
            return;
        var (before, now) = (CurrentClientChipStatus, ChipStatusTier.Of(Wallet.Instance.Chips));
        CurrentClientChipStatus = now;
        if (now != before) Changed.Raise();
        if (m_HasStatusSet && now is not null && now != before)
            PopupManager.Instance.EnqueuePopup(new ChipStatusChange(now, now.MinimumChipAmount > (before?.MinimumChipAmount ?? 0)));
        m_HasStatusSet = true;
    }
}
