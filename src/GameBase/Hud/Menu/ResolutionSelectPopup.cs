using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Display;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>Lets the player choose the size of the window.</summary>
public sealed class ResolutionSelectPopup() : SelectPopup<string>(640)
{
    /// <summary>The present size. If the player has dragged the window to another size, no line has this text.</summary>
    protected override string Chosen => Describe(ResolutionManager.Instance.CurrentResolution);

    protected override Text Title => Text.Key("WINDOW_SIZE");
    protected override IEnumerable<string> Choices => ResolutionManager.Instance.Resolutions.Select(Describe);

    public static string Describe(Resolution size) => $"{size.Width} × {size.Height}";

    protected override (string Name, float Height, IEnumerable<Node> Content) Describe(string size) =>
        (size, 84, [new Label(size, TextLook.DarkBold, 30) { Anchor = Anchors.Left, X = 32 }]);

    protected override void Choose(string size)
    {
        if (size != Chosen) ResolutionManager.Instance.SetResolution(Choices.ToList().IndexOf(size));
    }
}
