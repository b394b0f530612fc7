namespace Quillfern.Protocol.Items;

/// <summary>What is said of things over the social line.</summary>
public static class ItemCommands
{
    /// <summary>From the server: the player has gained or lost something without asking. He asks for his inventory.</summary>
    public const string ON_INVENTORY_CHANGED = "onInventoryChanged";

    /// <summary>From the server, with an <see cref="AppearanceUpdateData"/>.</summary>
    public const string ON_APPEARANCE_CHANGED = "updateAppearance";
}
