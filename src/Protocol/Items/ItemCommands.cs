namespace Quillfern.Protocol.Items;

/// <summary>Messages about items on the social connection.</summary>
public static class ItemCommands
{
    /// <summary>The player's inventory has changed, but not by a command of the client. The client then requests the inventory.</summary>
    public const string ON_INVENTORY_CHANGED = "onInventoryChanged";

    /// <summary>A player has another portrait, name, ring or level now. Sent with an <see cref="AppearanceUpdateData"/>.</summary>
    public const string ON_APPEARANCE_CHANGED = "updateAppearance";
}
