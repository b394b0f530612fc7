using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>Decides whether the player has reached the level for deluxe dice, and manages the gift of their first ones.</summary>
public sealed class PaidRollIntroduction : PlayerManager<PaidRollIntroduction>
{
    private readonly GiftMission m_Gift = new(static () => Mission);

    /// <summary>Whether the introduction has to open as soon as the player is in the lobby.</summary>
    private bool m_IsDue;

    /// <summary>Whether the introduction waits until the player is free. Two reasons for it can come at the same time.</summary>
    private bool m_IsQueued;

    /// <summary>Whether the introduction has been queued since the start of the game. From then on, the gift waits on the board.</summary>
    private bool m_IsTold;

    public static bool IsOffered => DataPairManager.Instance.GetBool(BoardwalkSettings.HAS_DELUXE_DICE);

    /// <summary>The level from which on players can buy deluxe dice. They can roll dice that they have won even before.</summary>
    public static int RequiredLevel => Mission?.Level ?? 0;
    public static bool IsFarEnough => IsOffered && UserManager.Instance.Information.Level >= RequiredLevel;

    /// <summary>Whether a gift of deluxe dice waits on the board.</summary>
    public static bool HasGift => Instance.m_Gift.IsReady;

    /// <summary>Returns how many dice of a kind are in the unclaimed gift.</summary>
    public static int GiftOf(int die) => HasGift ? Mission!.Rewards.Count(reward => reward.Value == die) : 0;

    private static Mission? Mission => BoardwalkManager.Instance.BoardwalkData?.PaidRollIntroductionMission;

    public async Task ClaimGift()
    {
        if (await m_Gift.Claim() is not { } rewards || IsDestroyed) return;
        // The server lists each die separately. Dice of one kind are shown together.
        foreach (var dice in rewards.Where(static reward => reward.Type == Prize.ITEM).GroupBy(static die => die.Value, static die => die.Amount))
            PopupManager.Instance.Show(Reward.Of(Prize.Item((int)dice.Key, dice.Sum()), Text.Key("RECEIVED")) with { IsAtTable = true });
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnFirstSceneReady, () => TryShowPaidRollUnlock(isNew: true));
        Hear(UserEvents.OnLevelChanged, (level, before) => TryShowPaidRollUnlock(isNew: before < RequiredLevel && level >= RequiredLevel));
        Hear(SceneLoadEvents.OnSceneReady, () => TryShowPaidRollUnlock(isNew: false));
        Hear(PopupEvents.OnPopupOpened, HandOver);
    }

    /// <summary>
    /// Introduces deluxe dice to players who reach the level for them, and after each start of the game until they have claimed the gift. If
    /// the player is at a table, the introduction waits until they return.
    /// </summary>
    /// <param name="isNew">Whether there is a new reason for the introduction.</param>
    private void TryShowPaidRollUnlock(bool isNew)
    {
        m_IsDue |= isNew;
        if (!m_IsDue || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE) return;
        m_IsDue = false;
        if (!HasGift || m_IsQueued) return;
        m_IsTold = m_IsQueued = true;
        PopupManager.Instance.EnqueuePopup(() =>
        {
            m_IsQueued = false;
            if (HasGift) PopupManager.Instance.Show<PaidDiceRollIntroductionPopup>();
        }, Arrival.Opening);
    }

    /// <summary>Lets Mr Halvestra hand over the gift when the board opens.</summary>
    private void HandOver(BasePopup popup)
    {
        if (popup is BoardwalkPopup && m_IsTold && HasGift)
            PopupManager.Instance.Show(new TipObject(TipId.BoardwalkPaidRollFreeItem, Text.Key("BOARDWALK_PAID_ROLL_FREE_ITEM"))
            {
                FirstButton = new(Text.Key("CLAIM"), () => _ = ClaimGift()),
                Window = popup,
            });
    }
}
