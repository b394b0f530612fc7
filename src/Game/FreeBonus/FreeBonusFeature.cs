using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.FreeBonus;

public sealed class FreeBonusFeature : Feature
{
    public override void Begin() => _ = FreeBonusManager.Instance;

    public override IEnumerable<BaseHUDButton> InLobby =>
    [
        new FreeBonusHUDButton(FreeBonusChannel.Chips) { Place = HudPlace.FreeChips },
        new FreeBonusHUDButton(FreeBonusChannel.HalvestraMoney) { Place = HudPlace.FreeBoardMoney },
    ];

    public override IEnumerable<Handout> ForTheBroke => !FreeBonusManager.Instance.CanClaimFreeBonus(FreeBonusChannel.Chips)
        ? []
        : [new(Text.Key("TO_THE_WELL"), FreeBonusManager.Instance.GetLeaguePerkReward(FreeBonusChannel.Chips), static () => PopupManager.Instance.Show<FreeChipsPopup>())];

    public override IReadOnlyList<Exhibit> Exhibits => FreeBonusExhibits.All;
}
