using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Deluxe;

internal static class DeluxeDice
{
    /// <summary>The materials that are drawn.</summary>
    private static readonly string[] m_Looks = ["jade", "amber", "ruby", "moonstone"];

    /// <summary>All kinds of deluxe dice: the item numbers of the dice, and the materials of their drawings.</summary>
    public static (int Die, string Look)[] Kinds => BoardwalkManager.Instance.BoardwalkData is not { } board ? [] :
    [
        .. board.PaidRollPlaces.Keys.Select(ItemManager.Instance.GetItemDataByPaidRollConfigID).OfType<ItemData>()
            .Where(static die => BoardwalkPaidRollController.Instance.MayExist(die.ItemId))
            .Select(static die => (die.ItemId, LookOf(MaterialOf(die), die.PaidRollConfigId))),
    ];

    /// <summary>Returns the dice in a pack, which may also contain other things. Null if there are none.</summary>
    public static Prize? In(ShopProduct pack) => pack.Contents
        .LastOrDefault(static part => part.Type == Prize.ITEM && ItemManager.Instance.GetItemData(part.Value) is { Type: ItemTypes.PAID_ROLL });

    /// <summary>Returns the button of these dice on the open board. Null for other items, and if the board isn't open.</summary>
    public static Node? TileOf(int die) => Stage.Current.Root.Find<DeluxeShelf>().FirstOrDefault()?.TileOf(die);

    /// <summary>Returns the material of which these dice are drawn.</summary>
    public static string LookOf(BoardwalkPaidRollConfigData config) => LookOf(config.DiceType, config.ConfigId);

    /// <summary>Returns the material of a kind of dice, or another one if the game has no drawings of it.</summary>
    private static string LookOf(string material, int kind) => m_Looks.Contains(material) ? material : m_Looks[(uint)kind % m_Looks.Length];

    /// <summary>Returns the material of these dice in one word. Dice of an unknown material are called by their whole name.</summary>
    public static Text NameOf(int die) => ItemManager.Instance.GetItemData(die) is not { } item ? default
        : Text.Key("MADE_OF_" + MaterialOf(item).ToUpperInvariant() is var key && LanguageManager.Instance.Knows(key) ? key : item.LanguageKeyName);

    /// <summary>Returns the material that the server names. Until it has, or if it names none, the name of the dice's picture ends in it.</summary>
    private static string MaterialOf(ItemData die) => BoardwalkPaidRollController.Instance.Find(die.ItemId) is { DiceType: { Length: > 0 } material }
        ? material : die.ImageUrl[(die.ImageUrl.LastIndexOf('_') + 1)..];

    /// <summary>Returns the colour of the light that these dice cast on the street.</summary>
    public static Colour GlowOf(string look) => look switch { "jade" => "#2FD69A", "amber" => "#FFB04A", "moonstone" => "#8FA8FF", _ => "#F0405A" };

    /// <summary>Whether the player has dice of a kind that they can roll. Never while the server offers no deluxe dice.</summary>
    public static bool CanRoll(int die) => PaidRollIntroduction.IsOffered && InventoryManager.Instance.GetInventoryAmount(die) > 0;

    /// <summary>
    /// Returns how many dice of a kind the player has, including those in an unclaimed gift. 0 while the server offers no deluxe dice.
    /// </summary>
    public static long AmountOf(int die) =>
        PaidRollIntroduction.IsOffered ? InventoryManager.Instance.GetShownAmount(die) + PaidRollIntroduction.GiftOf(die) : 0;

    /// <summary>Whether dice of a kind are shown. Those of limited time are hidden if the player has none and the merchant sells none.</summary>
    public static bool IsShown(int die) =>
        AmountOf(die) > 0 || ItemManager.Instance.GetItemData(die) is { IsLimited: false } || DiceOffer.PacksOf(die).Count > 0;

    /// <summary>Creates a button that explains deluxe dice in a balloon below it.</summary>
    /// <param name="leansLeft">Whether most of the balloon is to the left of the button.</param>
    public static Node Help(float size, bool leansLeft)
    {
        var balloon = new InfoBalloon(leansLeft, hangs: true) { Y = -size / 2 };
        return new Node { Content = { new RoundButton("ui/btn_round_blue", "icons/help", Explain, size) { Name = "DeluxeHelpButton" }, balloon } };

        void Explain() => balloon.Show(Text.Key("DELUXE_DICE"), new Label(Text.Key("DELUXE_DICE_HELP"), TextLook.Read, 26)
        {
            Size = new Vector2(600, 0),
            Wraps = true,
            LineHeight = 1.35f,
        });
    }
}
