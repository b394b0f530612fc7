using Microsoft.Xna.Framework.Input;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;

namespace Quillfern.Desktop.Gallery;

internal static class GalleryWindow
{
    public static int Run(Options options, IReadOnlyList<Exhibit> exhibits)
    {
        using var window = new GameWindow(options);
        window.Ready += () => Open(window, options, exhibits);
        window.Run();
        return 0;
    }

    private static void Open(GameWindow window, Options options, IReadOnlyList<Exhibit> exhibits)
    {
        window.Stage = new Stage(new DesktopHost(window.Art, options.DataFolder, window.Exit));
        window.Stage.Resize(options.Width, options.Height);
        var browser = new GalleryBrowser(exhibits, options.Exhibit);
        window.Stage.Root.Add(browser);
        window.Window.KeyDown += (_, pressed) =>
        {
            if (pressed.Key is Keys.Left or Keys.Right) browser.TurnExhibit(pressed.Key == Keys.Left ? -1 : 1);
            else if (pressed.Key is Keys.Up or Keys.Down) browser.Turn(pressed.Key == Keys.Up ? -1 : 1);
            else if (pressed.Key == Keys.Escape) window.Exit();
        };
    }
}
