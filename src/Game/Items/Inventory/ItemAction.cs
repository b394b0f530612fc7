using Quillfern.Engine.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>
/// What the cupboard's button does with a thing. Features tell it when they begin: <c>ItemAction.Uses[ItemTypes.SPIN_TOKEN] = new(…)</c>. The
/// key is a tag or a type; a tag of the thing comes before its type. Things that nobody can use yet have no button.
/// </summary>
/// <param name="Button">Its words.</param>
/// <param name="Do">Whatever is to happen. The button waits until it has ended.</param>
public sealed record ItemAction(Text Button, Func<ItemData, Task> Do)
{
    /// <summary>For things that the player owns.</summary>
    public static Dictionary<string, ItemAction> Uses { get; } = new()
    {
        [ItemTypes.CHEST] = new(Text.Key("OPEN"), static chest => InventoryManager.Instance.OpenChest(chest)),
    };

    /// <summary>For things of which the player has none: leads to where they come from.</summary>
    public static Dictionary<string, ItemAction> Sources { get; } = [];

    /// <summary>False while there is nothing to which it could lead, or the server has switched it off.</summary>
    public Func<bool> IsOpen { get; init; } = static () => true;

    /// <summary>Why nothing can be done with such things now: stands in place of the button. Null when something can.</summary>
    public Func<Text?> WhyNot { get; init; } = static () => null;

    /// <summary>Of several things at once, when the button is held.</summary>
    public Func<ItemData, int, Task>? DoSeveral { get; init; }

    /// <summary>How many of a thing can be used at once.</summary>
    public Func<ItemData, long> Most { get; init; } = static _ => 1;

    /// <summary>Whether the player has come far enough for such things. Those that he has already are his all the same.</summary>
    public Func<bool> IsForPlayer { get; init; } = static () => true;

    internal static ItemAction? Of(Dictionary<string, ItemAction> actions, ItemData item) =>
        item.TagNames.Append(item.Type).Select(actions.GetValueOrDefault).FirstOrDefault(static action => action?.IsOpen() == true);
}
