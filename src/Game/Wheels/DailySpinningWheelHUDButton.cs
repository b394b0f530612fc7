using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>
/// The wheel in the village. When the free spin is due, the button draws attention. Otherwise it shows the time until the next free spin.
/// </summary>
public sealed class DailySpinningWheelHUDButton : VillageButton
{
    public DailySpinningWheelHUDButton() : base(Thing("wheel", 170), static () => { })
    {
        Name = "WheelButton";
        Tip = new() { Y = 150 };
        // Subscribed while the button is still hidden, since the wheel may be loaded later than the lobby.
        Hear(WheelEvents.OnWheelsChanged, Refresh);
        Refresh();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(TimeEvents.OnSecondPassed, RefreshPlate);
        RefreshPlate();
    }

    protected override void OnClick()
    {
        if (SpinningWheelManager.Instance.WheelOfToday is { } wheel) PopupManager.Instance.Show(wheel);
        else if (!Tip.IsAnimating) Tip.Show(Text.Key("DAILY_WHEEL_COME_BACK_LATER_TIP"), static () => { }, displayTime: 3);
    }

    private void Refresh()
    {
        if (SpinningWheelManager.Instance.IsDailySpinnerAvailable) Show();
        else Hide();
        RefreshPlate();
    }

    private void RefreshPlate()
    {
        var isReady = SpinningWheelManager.Instance.IsDailySpinnerActive;
        IsFree = Calls = isReady;
        Plate = isReady ? Text.Key("SPIN_NOW") : Times.FormatTimeSeconds(SpinningWheelManager.Instance.GetDailySpinCooldownTimeLeft());
    }
}
