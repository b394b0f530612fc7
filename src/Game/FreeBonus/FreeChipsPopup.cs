using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.FreeBonus;

/// <summary>
/// The popup with two wells side by side, one for free chips and one for free board money. If the server gives only chips, there is one well.
/// </summary>
public sealed class FreeChipsPopup : BasePopup
{
    public override bool ShowsPurse => true;
    public override bool Spends => false;
    public override bool ShowsBoardMoney => HasBoardMoney;

    private static bool HasBoardMoney => FreeBonusManager.Instance.Has(FreeBonusChannel.HalvestraMoney);

    protected override Node Build()
    {
        var panel = new PopupPanel(Text.Key("GIFTS_FROM_THE_WELL"), Hide)
        {
            Size = new Vector2(1180, 830),
            Y = -20,
            Content = { new FreeBonusShopItem(FreeBonusChannel.Chips) { X = HasBoardMoney ? -272 : 0 } },
        };
        // If both bonuses are ready, only the first button stands out.
        if (HasBoardMoney)
            panel.Add(new FreeBonusShopItem(
                FreeBonusChannel.HalvestraMoney, FreeBonusManager.Instance.CanClaimFreeBonus(FreeBonusChannel.Chips) ? "ui/btn_green" : "ui/btn_orange")
            { X = 272 });
        return panel;
    }
}
