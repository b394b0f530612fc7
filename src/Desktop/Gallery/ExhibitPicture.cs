using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.GameBase.Core.Localisation;

namespace Quillfern.Desktop.Gallery;

/// <summary>Writes a picture of one exhibit of the gallery to a file. Needs no display.</summary>
internal static class ExhibitPicture
{
    private const float FRAME = 1 / 60f;

    public static void Write(Options options, IReadOnlyList<Exhibit> exhibits)
    {
        // A wrong name is reported before anything is opened.
        _ = Find(exhibits, options.Exhibit!);
        using var window = new GameWindow(options);
        window.OpenForPictures();
        var data = Directory.CreateTempSubdirectory("quillfern-picture-").FullName;
        var stage = new Stage(new DesktopHost(window, data));
        stage.Resize(options.Width, options.Height);
        if (options.Language is not null) LanguageManager.Instance.UpdateLanguage(options.Language);
        stage.Root.Add(Build(exhibits, options.Exhibit!));
        for (var left = options.Seconds; left > 0; left -= FRAME) window.View.Frame(stage, FRAME, seen: false);
        window.View.WaitForArt(stage);
        using (var file = File.Create(options.PictureFile!)) window.View.TakePicture(stage, file);
        Directory.Delete(data, recursive: true);
    }

    /// <summary>Builds an exhibit. Its name may be followed by a slash and a state.</summary>
    /// <exception cref="StartFault">There is no such exhibit.</exception>
    public static Node Build(IReadOnlyList<Exhibit> exhibits, string name)
    {
        var (exhibit, state) = Find(exhibits, name);
        var node = exhibit.Build();
        state?.Show(node);
        return node;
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
        if (exhibits.FirstOrDefault(exhibit => name.StartsWith(exhibit.Name + "/", StringComparison.Ordinal)) is { } known)
            throw new StartFault($"{known.Name} has these states: {string.Join(", ", known.States.Select(static state => state.Name))}.");
        throw new StartFault($"There is no exhibit {name}. There are: {string.Join(", ", exhibits.Select(exhibit => exhibit.Name))}.");
    }
}
