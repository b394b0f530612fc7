using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Reminders;
using Quillfern.Game.Shop;
using Quillfern.Game.Wheels.Shop;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Wheels;

/// <summary>Wheels of fortune. The daily one spins for free once a day, and further turns cost a token.</summary>
public sealed class WheelsFeature : Feature
{
    public override void Begin()
    {
        _ = SpinningWheelManager.Instance;
        _ = SpinningWheelIntroduction.Instance;
        ShopManager.Instance.SideDoors.Add(new(
            "WheelTurnsButton",
            "items/spin_token",
            Text.Key("WHEEL_TURNS"),
            static () => SpinPackOffer.MayBeSold,
            static () => _ = SpinPackOffer.Open()));
        ItemAction.Uses[ItemTypes.SPIN_TOKEN] = new(Text.Key("USE"), Use);
        ItemAction.Sources[ItemTypes.SPIN_TOKEN] = new(Text.Key("BUY_NOW"), static _ => SpinPackOffer.Open());
    }

    public override IEnumerable<BaseHUDButton> InLobby =>
        [new DailySpinningWheelHUDButton
        {
            Place = HudPlace.Wheel,
            Greeting = Text.Key("DAILY_WHEEL_UNLOCK_FIRST_TIME_TIP"),
            Scenery = ["wheel/stand", "wheel/ring", "wheel/shade", "wheel/hub"],
        }];

    public override IEnumerable<Handout> ForTheBroke =>
        SpinningWheelManager.Instance is { IsDailySpinnerAvailable: true, IsDailySpinnerActive: true, DailySpinningWheelItem: { } wheel }
            ? [new(Text.Key("TO_THE_WHEEL"), 0, () => PopupManager.Instance.Show(wheel)) { Gift = Text.Key("FREE_SPIN") }]
            : [];

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor =>
        SpinningWheelManager.Instance.GetDailySpinCooldownTimeLeft() is > 0 and var left
            ? [(NotificationType.FreeDailyWheelReady, left + Reminder.SomeMinutes)] : [];

    public override IReadOnlyList<Exhibit> Exhibits => WheelsExhibits.All;

    private static Task Use(ItemData token)
    {
        if (SpinningWheelManager.Instance.GetSpinningWheelItem(token) is { } wheel)
        {
            PopupManager.Instance.Hide<InventoryPopup>();
            PopupManager.Instance.Show(wheel);
        }
        else PopupManager.Instance.ShowMessage(Text.Key("WHEEL_FAILED"), Text.Key("WHEEL_FAILED_TEXT"));
        return Task.CompletedTask;
    }
}
