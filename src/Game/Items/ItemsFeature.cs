using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

/// <summary>
/// Everything that players own besides their money, from portraits to keys and chests, and the cupboard in which they find it.
/// </summary>
public sealed class ItemsFeature : Feature
{
    private const string MENU = "MenuButton";

    public override void Begin()
    {
        _ = TagManager.Instance;
        _ = ItemManager.Instance;
        _ = InventoryManager.Instance;
        _ = AvatarManager.Instance;
        RewardType.Add(Prize.ITEM, LookOf);
        // At the start, letters arrive before the items. Only an item that isn't in the catalogue has no letter.
        ServerNotices.Instance.Kinds[Notice.FREE_GIFT] = static notice =>
            ItemManager.Instance.ItemList.Count > 0 && ItemManager.Instance.GetItemData(notice.Request.ItemId) is null ? null
                : GiftLetters.Describe(notice, notice.Request.Reason);
    }

    /// <summary>
    /// Functions that return the node to which a won item flies, by part of the game. A function returns null while its node is out of
    /// sight. If all functions return null, the item flies to the menu, which contains the inventory.
    /// </summary>
    public static Dictionary<string, Func<ItemData, Node?>> Homes { get; } = [];

    public override IEnumerable<HamburgerEntry> InMenu =>
        [new("icons/inventory", Text.Key("BELONGINGS"), static () => PopupManager.Instance.Show(new Belongings()), Waiting)
        { Follows = [InventoryEvents.OnInventoryUpdated] }];

    public override IReadOnlyList<Exhibit> Exhibits => ItemsExhibits.All;

    public override ErrorBox? WordsFor(ErrorMessageObject error) =>
        error.MessageCode == UseItem.REFUSED ? new("CONSUME_ITEM_FAILED_TITLE", "CONSUME_ITEM_FAILED_MESSAGE") : null;

    private static string Waiting() => InventoryManager.Instance.GetCurrentInventoryItemsToShow() > 0 ? "!" : "";

    /// <summary>Returns how a prize looks. Items that the catalogue doesn't know are a surprise.</summary>
    internal static RewardType LookOf(Prize prize) => ItemManager.Instance.GetItemData(prize.Value) is { } item
        ? new(item.Drawing)
        {
            IsThing = true,
            Name = Text.Key(item.LanguageKeyName),
            Target = () => Homes.Values.Select(home => home(item)).FirstOrDefault(static home => home is not null) ?? Stage.Current.Root.Find(MENU),
            Landed = target =>
            {
                // The player may have used the item before it has landed.
                if (target.Name == MENU && InventoryManager.Instance.GetDisplayAmount(item) > 0) KeptNote.Show(target);
            },
            Hold = amount => InventoryManager.Instance.Hold(item.ItemId, amount),
        }
        : RewardType.Surprise;
}
