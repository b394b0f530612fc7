/*
 * Opens a window whose stage holds a GalleryBrowser, and gives its host a temporary data folder
 * that is deleted once Open has returned.
 */
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;

namespace Quillfern.Desktop.Gallery;

internal static class GalleryWindow
{
    public static void Open(Options options, IReadOnlyList<Exhibit> exhibits)
    {
        using var window = new GameWindow(options);
        var data = "";
        window.Ready += () =>
        {
            data = Directory.CreateTempSubdirectory("quillfern-gallery-").FullName;
            window.Stage = new Stage(new DesktopHost(window, data));
            window.Stage.Root.Add(new GalleryBrowser(exhibits, options.Exhibit));
        };
        window.Open();
        // The path is still empty if Ready was never raised, and then there is no folder to
        // delete.
        if (data.Length > 0) Directory.Delete(data, recursive: true);
    }
}
