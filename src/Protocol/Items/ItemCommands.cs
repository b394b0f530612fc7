namespace Quillfern.Protocol.Items;

/// <summary>Messages about items on the social line.</summary>
public static class ItemCommands
{
    /// <summary>The player's inventory has changed without a command. The client then requests it.</summary>
    public const string ON_INVENTORY_CHANGED = "onInventoryChanged";

    /// <summary>A player looks different now. Sent with an <see cref="AppearanceUpdateData"/>.</summary>
    public const string ON_APPEARANCE_CHANGED = "updateAppearance";
}
