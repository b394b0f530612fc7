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

/// <summary>A mission that is done by coming to the wheel: Mr Halvestra has a token for newcomers.</summary>
public sealed class SpinningWheelIntroduction : PlayerManager<SpinningWheelIntroduction>
{
    /// <summary>With this level the player is called to the wheel.</summary>
    public const int LEVEL = 6;

    private readonly GiftMission m_Gift;
    private Mission? m_Mission;

    public SpinningWheelIntroduction() => m_Gift = new(() => m_Mission);

    /// <summary>The gift waits for the player.</summary>
    public bool IsAvailable => m_Gift.IsReady;

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(PopupEvents.OnPopupOpened, Welcome);
        Hear(TipEvents.OnTipShown, Claim);
    }

    /// <summary>Until the player has heard everything the gift stays where it is.</summary>
    public static void Welcome() =>
        PopupManager.Instance.Show(new TipObject(TipId.SpinningWheelIntroductionWithReward, Text.Key("SPINNING_WHEEL_INTRODUCTION_FREE_ITEM")));

    /// <summary>Who comes to the wheel by himself needn't wait for that level. The day's free turn comes without speeches.</summary>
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

    /// <summary>To the wheel of the token. Who stands at a wheel with a free turn takes that first.</summary>
    private static void Lead(IReadOnlyList<Prize> rewards)
    {
        if (PopupManager.Instance.IsPopupOpen<SpinningWheelPopup>() && SpinningWheelManager.Instance.IsDailySpinnerActive) return;
        if (rewards.FirstOrDefault(static reward => reward.Type == Prize.ITEM) is { } gift && ItemManager.Instance.GetItemData(gift.Value) is { } token
            && SpinningWheelManager.Instance.GetSpinningWheelItem(token) is { } wheel)
            PopupManager.Instance.Show(wheel);
    }
}
