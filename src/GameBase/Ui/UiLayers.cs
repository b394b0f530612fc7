using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// The order in which parts of the screen are drawn, wherever their nodes are in the tree. The scene itself is below all of these layers.
/// </summary>
public static class UiLayers
{
    public static readonly Layer Hud = new(10, "Hud");

    /// <summary>The shade that a lesson puts over a table, except for the part that it is explaining.</summary>
    public static readonly Layer Lessons = new(15, "Lessons");

    /// <summary>Notices that may wait until the player has acted at the table.</summary>
    public static readonly Layer TableNotices = new(18, "TableNotices");
    public static readonly Layer TablePopups = new(20, "TablePopups");

    /// <summary>
    /// The buttons of the player's other tables. They are above the popups of the table on screen, so that the player can change to another
    /// table while a question is open.
    /// </summary>
    public static readonly Layer OtherTables = new(22, "OtherTables");

    /// <summary>
    /// The loading screen. It is below the popups, so that the player can read and answer a message about the connection while the game
    /// loads.
    /// </summary>
    public static readonly Layer Loading = new(25, "Loading");
    public static readonly Layer Popups = new(30, "Popups");

    /// <summary>Notices that appear without a press. They are placed so that the popups below them stay readable.</summary>
    public static readonly Layer Notices = new(35, "Notices");

    /// <summary>The button of a table that waits for the player. It is visible even if popups cover everything else.</summary>
    public static readonly Layer Calls = new(38, "Calls");
    public static readonly Layer Effects = new(40, "Effects");
    public static readonly Layer LoadingCover = new(50, "LoadingCover");
}
