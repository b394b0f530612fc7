using Quillfern.Engine.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>
/// An action for items in the inventory, with the button that starts it. Each feature adds its actions when the game starts:
/// <c>ItemAction.Uses[ItemTypes.SPIN_TOKEN] = new(…)</c>. The key is a tag or a type of items. An item's tags are looked up before its
/// type. Items without an action have no button.
/// </summary>
/// <param name="Button">The button's text.</param>
/// <param name="Do">Performs the action. The button is locked until this has ended.</param>
public sealed record ItemAction(Text Button, Func<ItemData, Task> Do)
{
    /// <summary>Actions for items that the player owns.</summary>
    public static Dictionary<string, ItemAction> Uses { get; } = new()
    {
        [ItemTypes.CHEST] = new(Text.Key("OPEN"), static chest => InventoryManager.Instance.OpenChest(chest)),
        [ItemTypes.CONSUMABLE] = new(Text.Key("USE"), static _ => Task.CompletedTask) { WhyNot = static () => Text.Key("CANNOT_USE_CONSUMABLE") },
    };

    /// <summary>Actions for items of which the player has none. They lead to a place where the player can get such items.</summary>
    public static Dictionary<string, ItemAction> Sources { get; } = [];

    /// <summary>Whether the button is shown. False while the action leads nowhere, or if the server has disabled the feature.</summary>
    public Func<bool> IsOpen { get; init; } = static () => true;

    /// <summary>Returns why such items can't be used now, which a message says when the player presses the button. Null if they can.</summary>
    public Func<Text?> WhyNot { get; init; } = static () => null;

    /// <summary>Returns a text that is shown in place of the button. Null if there is a button.</summary>
    public Func<Text?> InPlaceOfButton { get; init; } = static () => null;

    /// <summary>Uses several items together, when the player holds the button. Null if that isn't possible.</summary>
    public Func<ItemData, int, Task>? DoSeveral { get; init; }

    /// <summary>Returns how many of an item can be used together.</summary>
    public Func<ItemData, long> Most { get; init; } = static _ => 1;

    /// <summary>Whether an item is shown to players who have none, for example only from some level on.</summary>
    public Func<ItemData, bool> IsForPlayer { get; init; } = static _ => true;

    /// <summary>
    /// Returns whether the action is for a consumable whose tags don't say so. Servers name some items by their number, such as the vault's
    /// key.
    /// </summary>
    public Func<ItemData, bool> Fits { get; init; } = static _ => false;

    internal static ItemAction? Of(Dictionary<string, ItemAction> actions, ItemData item) =>
        item.TagNames.Select(actions.GetValueOrDefault)
            .Concat(actions.Values.Where(action => item.Type == ItemTypes.CONSUMABLE && action.Fits(item)))
            .Append(actions.GetValueOrDefault(item.Type))
            .FirstOrDefault(static action => action?.IsOpen() == true);
}
