using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Items;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk;

public sealed class BoardwalkFeature : Feature
{
    public override void Begin()
    {
        _ = BoardwalkManager.Instance;
        _ = RollingParty.Instance;
        _ = BoardwalkPaidRollController.Instance;
        _ = PaidRollIntroduction.Instance;
        ItemAction.Uses[ItemTypes.CARD_PACK] = CardPacks.Use;
        ItemAction.Sources[ItemTypes.PAID_ROLL] = new(Text.Key("TO_THE_MERCHANT"), static die => DiceOffer.Open(die.ItemId));
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new BoardwalkHUDButton { Place = HudPlace.Board }];

    public override IReadOnlyList<Exhibit> Exhibits => BoardwalkExhibits.All;
}
