using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.FreeBonus;

public sealed class FreeBonusFeature : Feature
{
    public override void Begin() => _ = FreeBonusManager.Instance;

    public override IEnumerable<BaseHUDButton> InLobby =>
    [
        new FreeBonusHUDButton(FreeBonusChannel.Chips) { Place = HudPlace.FreeChips },
        new FreeBonusHUDButton(FreeBonusChannel.HalvestraMoney) { Place = HudPlace.FreeBoardMoney },
    ];

    public override IReadOnlyList<Exhibit> Exhibits => FreeBonusExhibits.All;
}
