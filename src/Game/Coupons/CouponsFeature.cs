using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Coupons;

public sealed class CouponsFeature : Feature
{
    public override void Begin()
    {
        _ = CouponManager.Instance;
        Ways.Add("show_coupon", static () => PopupManager.Instance.Show<RedeemCouponPopup>());
    }

    public override IEnumerable<SettingsEntry> InSettings => [new("icons/coupon", "COUPON", static () => PopupManager.Instance.Show<RedeemCouponPopup>())];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        new("RedeemCouponPopup", static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer() } },
            new ExhibitState("Writing", static node => node.Find<PopupLayer>().First().Show<RedeemCouponPopup>())),
    ];
}
