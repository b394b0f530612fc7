using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Gallery;

/// <summary>Writes a picture of one exhibit, with no display.</summary>
internal static class ExhibitPicture
{
    private const float FRAME = 1 / 60f;
    private static readonly TimeSpan m_LongestWait = TimeSpan.FromSeconds(30);

    public static int Write(Options options, IReadOnlyList<Exhibit> exhibits)
    {
        var (exhibit, state) = Find(exhibits, options.Exhibit!);
        Sdl.DrawOffscreen();
        using var window = new GameWindow(options);
        window.RunOneFrame();
        var data = Directory.CreateTempSubdirectory("quillfern-picture-").FullName;
        window.Stage = new Stage(new DesktopHost(window.Art, data, static () => { }));
        window.Stage.Resize(options.Width, options.Height);
        var node = exhibit.Build();
        state?.Show(node);
        window.Stage.Root.Add(node);
        for (var left = options.Seconds; left > 0; left -= FRAME) window.Frame(FRAME, seen: false);
        WaitForArt(window);
        using (var file = File.Create(options.PictureFile!)) window.TakePicture(file);
        Directory.Delete(data, recursive: true);
        return 0;
    }

    /// <exception cref="FormatException">There is no such exhibit.</exception>
    public static (Exhibit Exhibit, ExhibitState? State) Find(IReadOnlyList<Exhibit> exhibits, string name)
    {
        foreach (var exhibit in exhibits)
        {
            if (exhibit.Name == name) return (exhibit, null);
            foreach (var state in exhibit.States)
                if ($"{exhibit.Name}/{state.Name}" == name) return (exhibit, state);
        }
        throw new FormatException($"There is no exhibit {name}. There are: {string.Join(", ", exhibits.Select(exhibit => exhibit.Name))}.");
    }

    private static void WaitForArt(GameWindow window)
    {
        var latest = DateTime.UtcNow + m_LongestWait;
        window.Frame(0, seen: false);
        while (window.Art.IsBusy)
        {
            if (DateTime.UtcNow > latest)
            {
                Log.Error("Some pictures were not ready in time.");
                return;
            }
            Thread.Sleep(1);
            window.Frame(0, seen: false);
        }
    }
}
