using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Ui;

/// <summary>
/// The order in which parts of the screen are drawn, wherever their nodes are in the tree. The scene itself is below all of these layers.
/// </summary>
public static class UiLayers
{
    public static readonly Layer Hud = new(10, "Hud");

    /// <summary>The darkness around the one thing that a lesson lights up at a table.</summary>
    public static readonly Layer Lessons = new(15, "Lessons");

    /// <summary>Notices that can wait until the player has answered a question at the table.</summary>
    public static readonly Layer TableNotices = new(18, "TableNotices");
    public static readonly Layer TablePopups = new(20, "TablePopups");

    /// <summary>
    /// Above the popups of the table on screen, so that a player can answer the call of another table while a question is open.
    /// </summary>
    public static readonly Layer OtherTables = new(22, "OtherTables");

    /// <summary>Below the popups, so that the player can read and answer a message about the connection while the game loads.</summary>
    public static readonly Layer Loading = new(25, "Loading");
    public static readonly Layer Popups = new(30, "Popups");

    /// <summary>Notices that appear by themselves. They are placed so that what is open stays readable below them.</summary>
    public static readonly Layer Notices = new(35, "Notices");

    /// <summary>The button of a table where the player's time is running. It is visible whatever covers the table.</summary>
    public static readonly Layer Calls = new(38, "Calls");
    public static readonly Layer Effects = new(40, "Effects");
    public static readonly Layer LoadingCover = new(50, "LoadingCover");
}
