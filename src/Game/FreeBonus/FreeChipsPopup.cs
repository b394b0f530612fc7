using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.FreeBonus;

/// <summary>The popup with two wells side by side, one for free chips and one for free board money.</summary>
public sealed class FreeChipsPopup : BasePopup
{
    public override bool ShowsPurse => true;
    public override bool ShowsBoardMoney => true;

    // If both bonuses are ready, only the first button stands out.
    protected override Node Build() => new PopupPanel(Text.Key("GIFTS_FROM_THE_WELL"), Hide)
    {
        Size = new Vector2(1180, 830),
        Y = -20,
        Content =
        {
            new FreeBonusShopItem(FreeBonusChannel.Chips) { X = -272 },
            new FreeBonusShopItem(FreeBonusChannel.HalvestraMoney, FreeBonusManager.Instance.CanClaimFreeBonus(FreeBonusChannel.Chips)
                ? "ui/btn_green" : "ui/btn_orange") { X = 272 },
        },
    };
}
