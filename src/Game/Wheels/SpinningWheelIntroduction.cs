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

/// <summary>
/// Introduces new players to the wheel. Mr Halvestra gives them a token, which is the reward of a mission without a task.
/// </summary>
public sealed class SpinningWheelIntroduction : PlayerManager<SpinningWheelIntroduction>
{
    /// <summary>The level at which the player is invited to the wheel.</summary>
    public const int LEVEL = 6;

    private readonly GiftMission m_Gift;
    private Mission? m_Mission;

    public SpinningWheelIntroduction() => m_Gift = new(() => m_Mission);

    /// <summary>Whether the player can still claim the token.</summary>
    public bool IsAvailable => m_Gift.IsReady;

    /// <summary>The wheel that the token turns. Null if the player can't claim the token.</summary>
    public SpinningWheelItem? Wheel => IsAvailable ? WheelOf(m_Mission!.Rewards) : null;

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(PopupEvents.OnPopupOpened, Welcome);
        Hear(TipEvents.OnTipShown, Claim);
    }

    /// <summary>Lets Mr Halvestra introduce the wheel. The gift is claimed when the player has pressed the button.</summary>
    public static void Welcome() => PopupManager.Instance.Show(
        new TipObject(TipId.SpinningWheelIntroductionWithReward, Text.Key("SPINNING_WHEEL_INTRODUCTION_FREE_ITEM"))
        { FirstButton = new(Text.Key("TAKE_GIFT"), static () => { }) });

    /// <summary>
    /// Introduces the wheel to players who open it themselves, even below <see cref="LEVEL"/>. If the daily wheel has opened by itself,
    /// there is no introduction.
    /// </summary>
    private void Welcome(BasePopup popup)
    {
        if (popup is SpinningWheelPopup { HasComeByItself: false } && IsAvailable) Welcome();
    }

    private void Apply(GameData data) =>
        m_Mission = data.All.Has(BonusSpinInfo.INTRODUCTION) ? HttpRecord.Read<Mission>(data.All.Member(BonusSpinInfo.INTRODUCTION)) : null;

    private async void Claim(TipId heard)
    {
        if (heard != TipId.SpinningWheelIntroductionWithReward) return;
        using var hold = PopupManager.Instance.HoldQueue();
        if (await m_Gift.Claim() is not { } rewards || IsDestroyed) return;
        Lead(rewards);
        foreach (var reward in rewards) PopupManager.Instance.Show(Reward.Of(reward, Text.Key("RECEIVED")));
    }

    /// <summary>
    /// Opens the wheel that the new token turns, unless the player is already at a wheel. That is the right one, or one for which they have a
    /// turn, too.
    /// </summary>
    private static void Lead(IReadOnlyList<Prize> rewards)
    {
        if (!PopupManager.Instance.IsPopupOpen<SpinningWheelPopup>() && WheelOf(rewards) is { } wheel) PopupManager.Instance.Show(wheel);
    }

    private static SpinningWheelItem? WheelOf(IReadOnlyList<Prize> rewards) =>
        rewards.FirstOrDefault(static reward => reward.Type == Prize.ITEM) is { } gift && ItemManager.Instance.GetItemData(gift.Value) is { } token
            ? SpinningWheelManager.Instance.GetSpinningWheelItem(token) : null;
}
