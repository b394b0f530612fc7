using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;

namespace Quillfern.Desktop.Gallery;

internal static class GalleryWindow
{
    public static void Open(Options options, IReadOnlyList<Exhibit> exhibits)
    {
        var data = Directory.CreateTempSubdirectory("quillfern-gallery-").FullName;
        using var window = new GameWindow(options);
        window.Ready += () =>
        {
            window.Stage = new Stage(new DesktopHost(window, data));
            window.Stage.Root.Add(new GalleryBrowser(exhibits, options.Exhibit));
        };
        window.Open();
        Directory.Delete(data, recursive: true);
    }
}
