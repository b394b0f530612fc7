/*
 * Checks window sizes, full screen and the safe area. Start puts up a new stage with a FakeDisplay
 * on the same data folder, so calling it twice in a test acts like closing the game and starting
 * it again. The events are static and outlive a stage, so each test that adds a handler removes it
 * at its end.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Display;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Core;

public sealed class DisplayTests : StageTest
{
    /// <summary>
    /// Takes the place of the system's display. Resize goes straight to the current stage, and a
    /// test can set IsFullScreen as the system would, without the manager's knowledge.
    /// </summary>
    private sealed class FakeDisplay : IDisplay
    {
        /// <summary>
        /// The sizes are out of order and 1920 × 1080 comes twice. The manager is expected to list
        /// three, the largest first, and to keep the entry with 60.
        /// </summary>
        public IReadOnlyList<Resolution> Resolutions { get; } = [new(1920, 1080, 60), new(1920, 1080, 144), new(1280, 720, 60), new(2560, 1440, 60)];
        public bool IsFullScreen { get; set; }
        public void Resize(int width, int height) => Stage.Current.Resize(width, height);
    }

    [Fact]
    public void A_size_is_told_once_and_kept_for_the_next_start()
    {
        var told = new List<Resolution>();
        GameEvents.OnResolutionChanged.Add(told.Add);

        Start();
        Assert.Equal([new(2560, 1440, 60), new(1920, 1080, 60), new(1280, 720, 60)], ResolutionManager.Instance.Resolutions);
        // The three sizes have the indexes 0 to 2, so 3 and -1 lie just outside and must be
        // ignored without an event.
        ResolutionManager.Instance.SetResolution(3);
        ResolutionManager.Instance.SetResolution(-1);
        Assert.Empty(told);
        ResolutionManager.Instance.SetResolution(1280, 720);
        Assert.Equal([new Resolution(1280, 720)], told);
        // The player has dragged the window by its corner.
        Stage.Current.Resize(1300, 700);
        ResolutionManager.Instance.SetFullScreen(true);
        // This size comes while full screen is on, so it must not replace 1300 × 700 as the window
        // size to return to.
        Stage.Current.Resize(2560, 1440);
        Stage.Current.Quit();

        // Opens the store anew from the folder, so the values come from the disk and not from the
        // manager's memory.
        using (var stored = SaveAndLoadProxy.Open(Host.DataFolder))
            Assert.Equal((new Resolution(1300, 700), true), (ResolutionManager.LastSize(stored), ResolutionManager.WasFullScreen(stored)));
        Assert.True(Start().IsFullScreen);
        // This makes a new delegate, but one equal to the delegate added above, as target and
        // method are the same.
        GameEvents.OnResolutionChanged.Remove(told.Add);
    }

    [Fact]
    public void Full_screen_is_watched_since_the_system_can_change_it()
    {
        var told = new List<bool>();
        GameEvents.OnFullScreenChanged.Add(told.Add);
        var display = Start();
        PopupManager.Instance.Show<SettingsPopup>();
        Stage.Current.Step();
        display.IsFullScreen = true;
        // No event comes with a change by the system, so the manager has to look for it; the steps
        // give it time to do so.
        for (var i = 0; i < 60; i++) Stage.Current.Step();
        Assert.True(Stage.Current.Root.Find("FULL_SCREENSwitch") is Toggle { IsOn: true });
        ResolutionManager.Instance.SetFullScreen(false);
        Stage.Current.Step();
        Assert.Equal([true, false], told);
        GameEvents.OnFullScreenChanged.Remove(told.Add);
    }

    [Fact]
    public void The_settings_offer_sizes_for_the_window_except_in_full_screen()
    {
        var display = Start();
        PopupManager.Instance.Show<SettingsPopup>();
        Press("WINDOW_SIZE");
        Press("1280 × 720");
        Press("SelectButton");
        Assert.Equal(new Resolution(1280, 720), ResolutionManager.Instance.CurrentResolution);
        Redraw();
        Assert.Contains(Stage.Current.Root.Find("WINDOW_SIZE")!.Find<Label>(), static label => label.Shown == "1280 × 720");
        display.IsFullScreen = true;
        Redraw();
        Assert.Null(Stage.Current.Root.Find("WINDOW_SIZE"));

        static void Redraw()
        {
            for (var i = 0; i < 60; i++) Stage.Current.Step();
        }

        // Steps once before it searches, so that what the last press opened is already in the
        // tree. A missing name ends in a NullReferenceException.
        static void Press(string name)
        {
            Stage.Current.Step();
            ((Pressable)Stage.Current.Root.Find(name)!).Press();
        }
    }

    [Fact]
    public void Edges_keep_off_what_the_device_covers()
    {
        Stage.Resize(1080, 2400);
        Assert.False(SafeArea.Active);
        // The box holds edges, not a size. Its right edge equals the screen's width, so nothing is
        // covered at the sides, and 2400 - 2260 leaves 140 at the bottom.
        Stage.Screen.SafeArea = new Box(0, 60, 1080, 2260);
        Assert.Equal((true, false), (SafeArea.ActiveVertical, SafeArea.ActiveHorizontal));
        Assert.Equal((80, 140), (SafeArea.GetSideSafeArea(Side.Top), SafeArea.GetSideSafeArea(Side.Bottom)));
        Assert.Equal(new Vector2(0, 80), SafeArea.GetAnchorSafeArea(Anchor.TopRight));
        Assert.Equal(new Vector2(0, 140), SafeArea.GetAnchorSafeArea(Anchor.BottomLeft));
    }

    [Fact]
    public void Changes_of_the_safe_area_are_told_at_the_next_look_also_while_time_stands()
    {
        var told = new List<Box>();
        SafeArea.OnSafeAreaChanged.Add(told.Add);
        // The second start must have no effect of its own: the change below is still told once.
        SafeArea.StartMonitoring();
        SafeArea.StartMonitoring();
        Wait(0.2f);
        Stage.Time.Scale = 0;
        // A shift of 0.005 is too small to be told. With the time scale at 0, the looks have to go
        // on without game time.
        Stage.Screen.SafeArea = new Box(0, 0.005f, 1920, 1080);
        Wait(0.2f);
        Assert.Empty(told);
        Stage.Screen.SafeArea = new Box(30, 0, 1890, 1080);
        // Both changes fall between two looks, so only the last box is told.
        Stage.Screen.SafeArea = new Box(50, 0, 1870, 1080);
        Wait(0.2f);
        Assert.Equal([new Box(50, 0, 1870, 1080)], told);
        SafeArea.StopMonitoring();
        SafeArea.OnSafeAreaChanged.Remove(told.Add);
    }

    /// <summary>
    /// The new stage becomes Stage.Current, and only then can Init find the fake display and the
    /// stored settings. Callers keep the returned display to change full screen from outside.
    /// </summary>
    private FakeDisplay Start()
    {
        var display = new FakeDisplay();
        _ = new Stage(new HeadlessHost(ArtFolder, Host.DataFolder) { Display = display });
        ResolutionManager.Instance.Init();
        Stage.Current.Step();
        return display;
    }
}
