using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.GameBase.Core.Display;

/// <summary>Stores the size of the window, and whether it is in full screen, for the next start of the game.</summary>
public sealed class ResolutionManager : Singleton<ResolutionManager>, IUpdate
{
    private const string RESOLUTION_INDEX_SAVE_KEY = "resolution_index";
    private const string FULL_SCREEN_SAVE_KEY = "full_screen";
    private const string WINDOW_WIDTH = "window_width", WINDOW_HEIGHT = "window_height";

    private bool m_FullScreenPreviousFrame;

    /// <summary>
    /// The window sizes that the display offers, without duplicates, the widest first. Empty if the window's size can't be changed. Only the
    /// gallery sets other ones, to show the same list on every display.
    /// </summary>
    public IReadOnlyList<Resolution> Resolutions { get; set; } = [];

    public Resolution CurrentResolution => new(Stage.Current.Screen.PixelWidth, Stage.Current.Screen.PixelHeight);

    private static IDisplay? Display => Stage.Current.Host.Display;
    private static SaveAndLoadProxy Store => SaveAndLoadProxy.Instance;

    /// <summary>
    /// Returns the last size that the window had outside full screen, so that the next window can be opened with it. Null if none is
    /// stored.
    /// </summary>
    public static Resolution? LastSize(StoredPreferences stored) =>
        stored.Get(WINDOW_WIDTH, 0) is > 0 and var width && stored.Get(WINDOW_HEIGHT, 0) is > 0 and var height ? new(width, height) : null;

    /// <summary>Whether the game was last in full screen, so that the next window can be opened in the same way.</summary>
    public static bool WasFullScreen(StoredPreferences stored) => stored.Get(FULL_SCREEN_SAVE_KEY, 0) == 1;

    /// <summary>Restores what the player chose last time.</summary>
    public void Init()
    {
        if (Display is null) return;
        Resolutions =
        [
            .. Display.Resolutions.DistinctBy(static size => (size.Width, size.Height))
                .OrderByDescending(static size => size.Width).ThenByDescending(static size => size.Height),
        ];
        // Older versions stored only the index of the size.
        if (LastSize(Store.Plain) is null) SetResolution(Store.Plain.Get(RESOLUTION_INDEX_SAVE_KEY, -1));
        if (WasFullScreen(Store.Plain)) SetFullScreen(true);
    }

    public void SetResolution(int index)
    {
        if (index < 0 || index >= Resolutions.Count) return;
        Store.Plain.Set(RESOLUTION_INDEX_SAVE_KEY, index);
        Display?.Resize(Resolutions[index].Width, Resolutions[index].Height);
    }

    public void SetResolution(int width, int height) =>
        SetResolution(Resolutions.ToList().FindIndex(size => size.Width == width && size.Height == height));

    public void SetFullScreen(bool fullScreen)
    {
        if (Display is null) return;
        Store.Plain.Set(FULL_SCREEN_SAVE_KEY, fullScreen ? 1 : 0);
        if (Display.IsFullScreen != fullScreen) Display.IsFullScreen = fullScreen;
    }

    /// <summary>Checks whether the window has entered or left full screen, which the system can do, too.</summary>
    public void Update()
    {
        if (Display is null || Display.IsFullScreen == m_FullScreenPreviousFrame) return;
        m_FullScreenPreviousFrame = Display.IsFullScreen;
        SetFullScreen(m_FullScreenPreviousFrame);
        GameEvents.OnFullScreenChanged.Raise(m_FullScreenPreviousFrame);
    }

    protected override void OnCreate() => Hear(Stage.Current.Screen.Resized, ReportChange);

    private void ReportChange()
    {
        var size = CurrentResolution;
        if (Display is { IsFullScreen: false })
        {
            Store.Plain.Set(WINDOW_WIDTH, size.Width);
            Store.Plain.Set(WINDOW_HEIGHT, size.Height);
        }
        GameEvents.OnResolutionChanged.Raise(size);
    }
}
