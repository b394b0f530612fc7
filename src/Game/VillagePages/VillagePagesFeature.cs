using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.VillagePages;

/// <summary>Pages about the village that open in the player's browser, and a gift for the first look.</summary>
public sealed class VillagePagesFeature : Feature
{
    public override void Begin() => _ = VillagePagesManager.Instance;

    public override IEnumerable<HamburgerEntry> InMenu =>
        [new("icons/heart", Text.Key("SOCIAL_MEDIA_FOLLOW_LIKE_US"), static () => PopupManager.Instance.Show<VillagePagesPopup>())
        { IsThere = static () => VillagePagesManager.AreThere }];

    public override IReadOnlyList<Exhibit> Exhibits { get; } =
    [
        PopupExhibits.Of("VillagePagesPopup",
            ("Gift", static popups => { VillagePagesManager.Instance.Gift = 10_000; popups.Show<VillagePagesPopup>(); }),
            ("Claimed", static popups => { VillagePagesManager.Instance.Gift = 0; popups.Show<VillagePagesPopup>(); })),
    ];
}
