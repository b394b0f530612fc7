using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>
/// Introduces new players to the token wheel when they are at any wheel. Mr Halvestra gives them a token, which is the reward of a mission
/// without a task.
/// </summary>
public sealed class SpinningWheelIntroduction : PlayerManager<SpinningWheelIntroduction>
{
    private readonly GiftMission m_Gift;
    private Mission? m_Mission;

    public SpinningWheelIntroduction() => m_Gift = new(() => m_Mission);

    /// <summary>Whether the player can still claim the token.</summary>
    public bool IsAvailable => m_Gift.IsReady;

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(PopupEvents.OnPopupOpened, popup =>
        {
            // A player who has a free turn at the daily wheel takes that first.
            if (popup is SpinningWheelPopup { HasFreeTurn: false } wheel) Welcome(wheel);
        });
        Hear(TipEvents.OnTipShown, Claim);
    }

    /// <summary>
    /// Lets Mr Halvestra hand over the token, unless the player has taken it already. The gift is claimed when the player has pressed the
    /// button.
    /// </summary>
    internal void Welcome(SpinningWheelPopup popup)
    {
        if (!IsAvailable) return;
        PopupManager.Instance.Show(
            new TipObject(TipId.SpinningWheelIntroductionWithReward, Text.Key("SPINNING_WHEEL_INTRODUCTION_FREE_ITEM"))
            { FirstButton = new(Text.Key("TAKE_GIFT"), static () => { }), Window = popup });
    }

    private void Apply(GameData data) =>
        m_Mission = data.All.Has(BonusSpinInfo.INTRODUCTION) ? HttpRecord.Read<Mission>(data.All.Member(BonusSpinInfo.INTRODUCTION)) : null;

    private async void Claim(TipId heard)
    {
        if (heard != TipId.SpinningWheelIntroductionWithReward) return;
        using var hold = PopupManager.Instance.HoldQueue();
        if (await m_Gift.Claim() is not { } rewards || IsDestroyed) return;
        foreach (var reward in rewards) PopupManager.Instance.Show(Reward.Of(reward, Text.Key("RECEIVED")));
    }
}
