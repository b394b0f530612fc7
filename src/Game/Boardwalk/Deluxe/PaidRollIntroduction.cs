using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Hints;
using Quillfern.Game.Missions;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>Decides whether the player has reached the level for deluxe dice, and manages the gift of their first ones.</summary>
public sealed class PaidRollIntroduction : PlayerManager<PaidRollIntroduction>
{
    /// <summary>The key under which the game stores that the player has seen the introduction.</summary>
    public const string TOLD = "PaidRollIntroduced";

    /// <summary>The server's setting that decides whether there are deluxe dice at all.</summary>
    internal const string AVAILABLE = "BOARDWALK_PAID_ROLL_AVAILABLE";

    private readonly GiftMission m_Gift = new(static () => Mission);

    public static bool IsOffered => DataPairManager.Instance.GetBool(AVAILABLE);

    /// <summary>The level from which on players can buy deluxe dice. They can roll dice that they have won even before.</summary>
    public static int RequiredLevel => Mission?.Level ?? 0;
    public static bool IsFarEnough => IsOffered && UserManager.Instance.Information.Level >= RequiredLevel;

    /// <summary>Whether a gift of deluxe dice waits on the board.</summary>
    public static bool HasGift => Instance.m_Gift.IsReady;

    /// <summary>Whether a gift of deluxe dice waits, and the player hasn't seen the introduction to them.</summary>
    public static bool IsUntold => HasGift && !SaveAndLoadProxy.Instance.LoadBool(TOLD);

    /// <summary>Returns how many dice of a kind are in the unclaimed gift.</summary>
    public static int GiftOf(int die) => HasGift ? Mission!.Rewards.Count(reward => reward.Value == die) : 0;

    private static Mission? Mission => BoardwalkManager.Instance.BoardwalkData?.PaidRollIntroductionMission;

    /// <summary>Opens the introduction, unless the player has seen it already.</summary>
    public static void Introduce()
    {
        if (!IsUntold) return;
        SaveAndLoadProxy.Instance.SaveBool(TOLD, true);
        PopupManager.Instance.Show<PaidDiceRollIntroductionPopup>();
    }

    public async Task ClaimGift()
    {
        if (await m_Gift.Claim() is not { } rewards || IsDestroyed) return;
        foreach (var same in rewards.Where(static reward => reward.Type == Prize.ITEM).GroupBy(static reward => reward.Value))
            PopupManager.Instance.Show(Reward.Of(Prize.Item((int)same.Key, same.Count()), Text.Key("RECEIVED")) with { IsAtTable = true });
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    protected override void OnCreate() => Hear(PopupEvents.OnPopupOpened, Explain);

    /// <summary>
    /// Opens the introduction when the player comes to the board and Mr Halvestra has nothing to say there. Later only a hint on the board
    /// mentions the gift.
    /// </summary>
    private static void Explain(BasePopup popup)
    {
        if (popup is not BoardwalkPopup { Introduction: { } tip } || BoardwalkPopup.HasErrand || !IsUntold) return;
        if (TipManager.IsKnown(tip) && PopupManager.Instance.Top == popup) Introduce();
    }
}
