using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Ui;

/// <summary>What lies over what, wherever it stands in the tree. The scene itself is below all of them.</summary>
public static class UiLayers
{
    public static readonly Layer Hud = new(10, "Hud");
    public static readonly Layer TablePopups = new(20, "TablePopups");
    public static readonly Layer Popups = new(30, "Popups");
    public static readonly Layer Effects = new(40, "Effects");
    public static readonly Layer LoadingCover = new(50, "LoadingCover");
}
