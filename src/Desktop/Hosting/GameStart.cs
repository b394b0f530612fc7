using Quillfern.Desktop.Art;
using Quillfern.Desktop.Door;
using Quillfern.Desktop.Text;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.Game.Start;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Display;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Starts the game itself: locks its data folder, starts its server unless it plays with another one, and opens its window with the stage.
/// </summary>
internal static class GameStart
{
    private static readonly TimeSpan m_BetweenLooks = TimeSpan.FromMinutes(1);

    public static void Play(Options options, Action<GameWindow>? prepare = null)
    {
        using var folder = DataFolder.Claim(options.DataFolder);
        using var log = new LogFile(Path.Combine(options.DataFolder, "game.log"));
        options = Recall(options);
        MakeRoom([Path.Combine(options.DataFolder, "sounds"), .. Pictures(options)]);
        using var room = new Timer(_ => MakeRoom(Pictures(options)), null, m_BetweenLooks, m_BetweenLooks);
        var remote = options.Server is null ? ReadSettings() : null;
        using var server = options.Server is null && remote is null ? MakeServer(options) : null;
        var addresses = options.Test ? new List<string>() : null;
        using var window = new GameWindow(options);
        // The server starts only now, because the window has started SDL.
        server?.Start();
        using var signals = new EndSignals(window.Exit);
        window.Opening = new Opening(window.Options);
        TestDoor? door = null;
        window.Ready += () =>
        {
            Task.Run(GlyphBook.Warm);
            var host = new DesktopHost(window, options.DataFolder, addresses);
            window.Stage = new Stage(host);
            window.Opening.Awaited = PrepareFirstFrame(window.View.Art, window.Stage);
            if (addresses is not null) door = new TestDoor(window, window.Stage, addresses);
            Begin(window.Stage, remote is null ? Configure(options, server) : Task.FromResult(remote), server);
            window.FrameEnded += KeepOpening;
            window.FrameEnded += new Housekeeping(window.Stage).Look;
        };
        prepare?.Invoke(window);
        window.Open();
        door?.Dispose();

        // Saves the opening picture for the next start. If a scene has been loaded already, it is too late to take the picture.
        void KeepOpening()
        {
            if (window.Stage is not { Time.Frame: >= 4 } stage) return;
            var isLate = stage.Scenes.Current.Length > 0;
            using var picture = isLate ? null : Opening.TryTake(window.View, stage);
            if (!isLate && picture is null) return;
            window.FrameEnded -= KeepOpening;
            if (picture is not null) window.Opening.Save(picture);
        }
    }

    /// <summary>
    /// Prepares the pictures that the very first start has shown, and today's scenery, which is often another one.
    /// </summary>
    internal static Task PrepareFirstFrame(ArtStore art, Stage stage)
    {
        var (shownFirst, today) = (art.ReadAhead(stage.Host.Pictures), LoadingScreen.Today);
        return Task.WhenAll(shownFirst, stage.Host.Prepare([today.Background, today.Overlay]));
    }

    /// <summary>
    /// When the disk is nearly full, deletes files that can be made again, before saving anything else fails. Sounds are deleted only at
    /// the start, since later they are played from disk.
    /// </summary>
    private static void MakeRoom(IEnumerable<string> folders)
    {
        try
        {
            foreach (var folder in folders) new SpareFolder(folder).Trim();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No disk space can be freed: {fault.Message}");
        }
    }

    private static IEnumerable<string> Pictures(Options options) =>
        [options.CacheFolder, Path.Combine(options.CacheFolder, "pictures"), Path.Combine(options.CacheFolder, "http")];

    /// <summary>Adds the stored settings that the first frame needs: the language, the window's size, and whether it is in full screen.</summary>
    private static Options Recall(Options options)
    {
        using var stored = SaveAndLoadProxy.Open(options.DataFolder);
        return options with
        {
            Language = LanguageManager.ChoiceIn(stored),
            LastSize = ResolutionManager.LastSize(stored),
            IsFullScreen = ResolutionManager.WasFullScreen(stored),
        };
    }

    private static async void Begin(Stage stage, Task<BaseConfig> config, LocalServer? server) => await GameRoot.Start(stage, config, server);

    private static BaseConfig? ReadSettings()
    {
        try
        {
            return BuildSettings.Read(AppContext.BaseDirectory);
        }
        catch (FormatException fault)
        {
            throw new StartFault(fault.Message, fault);
        }
    }

    private static LocalServer MakeServer(Options options) =>
        new(LocalServer.Program, ServerFolder(options), options.Address, options.Test);

    private static string ServerFolder(Options options) => Path.Combine(options.DataFolder, "server");

    internal static async Task<BaseConfig> Configure(Options options, LocalServer? server)
    {
        var address = options.Server ?? await server!.Ready;
        return new BaseConfig
        {
            IsHost = server is not null,
            // The dot makes each path relative, since the server's address can have a path itself.
            ApiUrl = new Uri(address, $".{ServerPaths.API}").AbsoluteUri,
            PingUrl = new Uri(address, $".{ServerPaths.CHECK}").AbsoluteUri,
            ServerCertificate = server is null ? options.ServerCertificate : Path.Combine(ServerFolder(options), "server-cert.pem"),
        };
    }
}
