using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Ui;

/// <summary>What lies over what, wherever it stands in the tree. The scene itself is below all of them.</summary>
public static class UiLayers
{
    public static readonly Layer Hud = new(10, "Hud");

    /// <summary>The night that leaves one thing at a table lit.</summary>
    public static readonly Layer Lessons = new(15, "Lessons");

    /// <summary>Letters that can wait until a question at the table is answered.</summary>
    public static readonly Layer TableNotices = new(18, "TableNotices");
    public static readonly Layer TablePopups = new(20, "TablePopups");

    /// <summary>Over the popups of the table on the screen, so that a call from another one can be answered while a question is open.</summary>
    public static readonly Layer OtherTables = new(22, "OtherTables");

    /// <summary>Under the popups, so that a message about the line can be read and answered while the game loads.</summary>
    public static readonly Layer Loading = new(25, "Loading");
    public static readonly Layer Popups = new(30, "Popups");

    /// <summary>Letters that come by themselves. What is open stays readable under them.</summary>
    public static readonly Layer Notices = new(35, "Notices");

    /// <summary>The tile of a table at which the player's time runs, whatever lies on its answers.</summary>
    public static readonly Layer Calls = new(38, "Calls");
    public static readonly Layer Effects = new(40, "Effects");
    public static readonly Layer LoadingCover = new(50, "LoadingCover");
}
