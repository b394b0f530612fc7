using Quillfern.Engine.Gallery;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Adverts;

/// <summary>Adverts that players watch for a reward. The desktop has no service that shows them.</summary>
public sealed class AdvertsFeature : Feature
{
    public override void Begin() => _ = AdsController.Instance;

    public override IEnumerable<SettingsEntry> InSettings =>
        AdsController.ShowAdsPopupInSettings ? [new("icons/eye", "ADS_PRIVACY", static () => PopupManager.Instance.Show<AdsPrivacyPopup>())] : [];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("AdsPrivacyPopup", ("Asking", static popups => popups.Show<AdsPrivacyPopup>())),
    ];
}
