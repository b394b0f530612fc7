using Quillfern.Desktop.Drawing;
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

    public static void Write(Options options, IReadOnlyList<Exhibit> exhibits)
    {
        var (exhibit, state) = Find(exhibits, options.Exhibit!);
        using var window = new GameWindow(options);
        window.RunOneFrame();
        var data = Directory.CreateTempSubdirectory("quillfern-picture-").FullName;
        var stage = new Stage(new DesktopHost(window, data));
        stage.Resize(options.Width, options.Height);
        var node = exhibit.Build();
        state?.Show(node);
        stage.Root.Add(node);
        for (var left = options.Seconds; left > 0; left -= FRAME) window.View.Frame(stage, FRAME, seen: false);
        WaitForArt(window.View, stage);
        using (var file = File.Create(options.PictureFile!)) window.View.TakePicture(stage, file);
        Directory.Delete(data, recursive: true);
    }

    /// <exception cref="StartFault">There is no such exhibit.</exception>
    public static (Exhibit Exhibit, ExhibitState? State) Find(IReadOnlyList<Exhibit> exhibits, string name)
    {
        foreach (var exhibit in exhibits)
        {
            if (exhibit.Name == name) return (exhibit, null);
            foreach (var state in exhibit.States)
                if ($"{exhibit.Name}/{state.Name}" == name) return (exhibit, state);
        }
        throw new StartFault($"There is no exhibit {name}. There are: {string.Join(", ", exhibits.Select(exhibit => exhibit.Name))}.");
    }

    private static void WaitForArt(StageView view, Stage stage)
    {
        var latest = DateTime.UtcNow + m_LongestWait;
        // What has just appeared asks for its pictures in its first still frames.
        for (var quiet = 0; quiet < 4; quiet++)
        {
            view.Frame(stage, 0, seen: false);
            if (!view.Art.IsBusy) continue;
            quiet = 0;
            Thread.Sleep(1);
            if (DateTime.UtcNow < latest) continue;
            Log.Error("Some pictures were not ready in time.");
            return;
        }
    }
}
