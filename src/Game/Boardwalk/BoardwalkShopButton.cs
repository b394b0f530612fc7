using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Items;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk;

/// <summary>Deluxe dice to which the lobby points.</summary>
/// <param name="Die">The item number of the dice.</param>
/// <param name="Discount">The part of the price that the player saves, in percent. 0 for dice of limited time, whose price is the usual one.</param>
/// <param name="Picture">The address of the server's picture for the button. Empty for the usual picture of the dice.</param>
internal sealed record AdvertisedDice(int Die, int Discount, string Picture)
{
    /// <summary>
    /// The dice with a reduced price, or else those of limited time for which the server has a picture. Null if there are none, or if the player
    /// may not buy them.
    /// </summary>
    public static AdvertisedDice? Current
    {
        get
        {
            if (DiceSale.Pack is { } pack && DeluxeDice.In(pack) is { } cheaper && DiceOffer.IsOpenFor((int)cheaper.Value))
                return new((int)cheaper.Value, 100 * pack.Package.DiscountPercentage / (100 + pack.Package.DiscountPercentage), "");
            return ItemManager.Instance.GetAllItemsByType(ItemTypes.PAID_ROLL).Where(static die => die.IsLimited && DiceOffer.IsOpenFor(die.ItemId))
                .Select(static die => new AdvertisedDice(die.ItemId, 0, BoardwalkPaidRollController.Instance.Find(die.ItemId)?.ShopPicture?.TextureUrl ?? ""))
                .LastOrDefault(static dice => dice.Picture.Length > 0);
        }
    }
}

/// <summary>
/// A small sign beside the lobby's button to the board, shown while the merchant sells dice at a reduced price or for a limited time. A press
/// opens the board, and his stall on top of it.
/// </summary>
internal sealed class BoardwalkShopButton : Node
{
    public BoardwalkShopButton(AdvertisedDice dice)
    {
        Dice = dice;
        var button = new RoundButton("ui/btn_round_naked", ItemManager.Instance.GetItemData(dice.Die)?.Drawing ?? "dice/ruby", Open, 108)
        { Name = "DiceSaleButton", IconPart = 0.6f };
        Add(button);
        if (dice.Picture.Length > 0)
        {
            button.Icon = null;
            button.Content.Add(new RemotePicture(dice.Picture) { Size = new Vector2(72) });
        }
        if (dice.Discount > 0)
            Add(new Frame("ui/tag")
            {
                Size = new Vector2(88, 36),
                Y = -42,
                Tint = "#F2C264",
                Content = { new Label(Amounts.Percent(-dice.Discount), TextLook.DarkBold, 22) { MaxWidth = 76 } },
            });
    }

    public AdvertisedDice Dice { get; }

    private void Open() => _ = BoardwalkPopup.OpenStall(Dice.Die);
}
