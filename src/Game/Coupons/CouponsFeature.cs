using Quillfern.Engine.Gallery;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Coupons;

/// <summary>Codes that players type in for a gift.</summary>
public sealed class CouponsFeature : Feature
{
    public override void Begin()
    {
        _ = CouponManager.Instance;
        Destinations.Add(Announcement.COUPON, static () => PopupManager.Instance.Show<RedeemCouponPopup>());
    }

    public override IEnumerable<SettingsEntry> InSettings => [new("icons/coupon", "COUPON", static () => PopupManager.Instance.Show<RedeemCouponPopup>())];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("RedeemCouponPopup", ("Writing", static popups => popups.Show<RedeemCouponPopup>())),
    ];
}
