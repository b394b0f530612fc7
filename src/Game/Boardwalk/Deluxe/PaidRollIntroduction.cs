using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Hints;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>Tells of deluxe dice as soon as the player has come far enough, and keeps his first ones ready until he takes them.</summary>
public sealed class PaidRollIntroduction : PlayerManager<PaidRollIntroduction>
{
    private const string TOLD = "PaidRollIntroduced";

    private readonly Busy m_Claiming = new();

    /// <summary>The level from which on they are for everybody.</summary>
    public static int RequiredLevel => Mission?.Level ?? 0;
    public static bool IsFarEnough => UserManager.Instance.Information.Level >= RequiredLevel;

    /// <summary>Waits on the board.</summary>
    public static bool HasGift => Mission is { IsClaimed: false } && IsFarEnough;

    /// <summary>How many of these dice are in it.</summary>
    public static int GiftOf(int die) => HasGift ? Mission!.Rewards.Count(reward => reward.Value == die) : 0;

    private static Mission? Mission => BoardwalkManager.Instance.BoardwalkData?.PaidRollIntroductionMission;

    public async Task ClaimGift()
    {
        if (m_Claiming.IsOn || !HasGift || Mission is not { } mission) return;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimMission { MissionId = mission.MissionId }));
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        // Refused only when he has it already.
        mission.IsClaimed = true;
        foreach (var same in claimed.Rewards.GroupBy(static reward => reward.Value))
            PopupManager.Instance.Show(Reward.Of(Prize.Item((int)same.Key, same.Count()), Text.Key("RECEIVED")) with { IsAtTable = true });
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    protected override void OnCreate()
    {
        Hear(UserEvents.OnLevelChanged, Tell);
        Hear(LoadEvents.OnMainFadeOutCompleted, Tell);
    }

    private static void Tell(int level, int before) => Tell();

    /// <summary>
    /// Once, in the lobby, also when he has come so far elsewhere, and only to who knows the board. From then on that itself tells of the gift.
    /// </summary>
    private static void Tell()
    {
        if (!HasGift || !TipManager.IsKnown(TipId.BoardwalkIntro) || SaveAndLoadProxy.Instance.LoadBool(TOLD)) return;
        SaveAndLoadProxy.Instance.SaveBool(TOLD, true);
        PopupManager.Instance.EnqueuePopup<PaidDiceRollIntroductionPopup>(Arrival.Announcement);
    }
}
