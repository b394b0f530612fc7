using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Hints;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>Introduces newcomers to the wheel. Mr Halvestra has a token for them: a mission that is done by coming.</summary>
public sealed class SpinningWheelIntroduction : PlayerManager<SpinningWheelIntroduction>
{
    /// <summary>The level at which the player is called to the wheel.</summary>
    public const int LEVEL = 6;

    private readonly GiftMission m_Gift;
    private Mission? m_Mission;

    public SpinningWheelIntroduction() => m_Gift = new(() => m_Mission);

    /// <summary>Whether the gift waits for the player.</summary>
    public bool IsAvailable => m_Gift.IsReady;

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(PopupEvents.OnPopupOpened, Welcome);
        Hear(TipEvents.OnTipShown, Claim);
    }

    /// <summary>Lets Mr Halvestra introduce the wheel. The gift is claimed after his last sentence.</summary>
    public static void Welcome() =>
        PopupManager.Instance.Show(new TipObject(TipId.SpinningWheelIntroductionWithReward, Text.Key("SPINNING_WHEEL_INTRODUCTION_FREE_ITEM")));

    /// <summary>
    /// Players who open the wheel themselves are introduced to it even before that level. If the daily wheel has opened by itself, there is
    /// no introduction.
    /// </summary>
    private void Welcome(BasePopup popup)
    {
        if (popup is SpinningWheelPopup { HasComeByItself: false } && IsAvailable) Welcome();
    }

    private void Apply(GameData data) =>
        m_Mission = data.All.Has(BonusSpinInfo.INTRODUCTION) ? HttpRecord.Read<Mission>(data.All.Member(BonusSpinInfo.INTRODUCTION)) : null;

    private async void Claim(TipId heard)
    {
        if (heard != TipId.SpinningWheelIntroductionWithReward || await m_Gift.Claim() is not { } rewards || IsDestroyed) return;
        Lead(rewards);
        foreach (var reward in rewards) PopupManager.Instance.Show(Reward.Of(reward, Text.Key("RECEIVED")));
    }

    /// <summary>Opens the wheel that the token turns. A player at a wheel with a free turn takes that first.</summary>
    private static void Lead(IReadOnlyList<Prize> rewards)
    {
        if (PopupManager.Instance.IsPopupOpen<SpinningWheelPopup>() && SpinningWheelManager.Instance.IsDailySpinnerActive) return;
        if (rewards.FirstOrDefault(static reward => reward.Type == Prize.ITEM) is { } gift && ItemManager.Instance.GetItemData(gift.Value) is { } token
            && SpinningWheelManager.Instance.GetSpinningWheelItem(token) is { } wheel)
            PopupManager.Instance.Show(wheel);
    }
}
