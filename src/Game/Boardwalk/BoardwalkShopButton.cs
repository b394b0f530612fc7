using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk;

/// <summary>
/// A small sign beside the lobby's button to the board, shown while the merchant sells dice at a reduced price. A press opens the board,
/// and his stall on top of it.
/// </summary>
internal sealed class BoardwalkShopButton : Node
{
    private readonly ShopProduct m_Pack;

    private BoardwalkShopButton(ShopProduct pack)
    {
        m_Pack = pack;
        Add(new RoundButton("ui/btn_round_naked", PictureOf(pack), Open, 108) { Name = "DiceSaleButton", IconPart = 0.6f });
        Add(new Frame("ui/tag")
        {
            Size = new Vector2(88, 36),
            Y = -42,
            Tint = "#F2C264",
            Content =
            {
                new Label(Amounts.Percent(-100 * pack.Package.DiscountPercentage / (100 + pack.Package.DiscountPercentage)), TextLook.DarkBold, 22)
                { MaxWidth = 76 },
            },
        });
    }

    /// <summary>Creates the sign. Returns null if no dice have a reduced price, or if the player may not buy them.</summary>
    public static BoardwalkShopButton? Make() => DiceSale.Pack is { } pack && DiceOffer.IsOpenFor(DieOf(pack)) ? new(pack) : null;

    private static int DieOf(ShopProduct pack) => (int)(DeluxeDice.In(pack)?.Value ?? 0);

    private static string PictureOf(ShopProduct pack) => ItemManager.Instance.GetItemData(DieOf(pack))?.Drawing ?? "dice/ruby";

    private void Open()
    {
        BoardwalkPopup.Open();
        _ = DiceOffer.Open(DieOf(m_Pack));
    }
}
