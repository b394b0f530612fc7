using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>The wheel in the village: it calls while the free turn waits, and tells how long that will take.</summary>
public sealed class DailySpinningWheelHUDButton : VillageButton
{
    public DailySpinningWheelHUDButton() : base(Thing("wheel", 170), Open)
    {
        Name = "WheelButton";
        // Also while it is hidden: the wheel may come later than the lobby.
        WheelEvents.OnWheelsChanged += Refresh;
        DestroyToken.Register(() => WheelEvents.OnWheelsChanged -= Refresh);
        Refresh();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        TimeEvents.OnSecondPassed += Follow;
        Follow();
    }

    protected override void OnDisable()
    {
        TimeEvents.OnSecondPassed -= Follow;
        base.OnDisable();
    }

    private static void Open()
    {
        if (SpinningWheelManager.Instance.DailySpinningWheelItem is { } wheel) PopupManager.Instance.Show(wheel);
    }

    private void Refresh()
    {
        if (SpinningWheelManager.Instance.IsDailySpinnerAvailable) Show();
        else Hide();
        Follow();
    }

    private void Follow()
    {
        var isReady = SpinningWheelManager.Instance.IsDailySpinnerActive;
        IsFree = Calls = isReady;
        Plate = isReady ? Text.Key("SPIN_NOW") : Times.FormatTimeSeconds(SpinningWheelManager.Instance.GetDailySpinCooldownTimeLeft());
    }
}
