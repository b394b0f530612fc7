using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Desktop.Window;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Desktop.Tests.Drawing;

public sealed class OpeningTests
{
    [DrawnFact]
    public void The_opening_picture_is_saved_fully_bright_although_its_screen_is_still_fading_in() => OneWindow.With((window, stage) =>
    {
        var screen = new MainLoadingScreen { Alpha = 0 };
        stage.Root.Add(screen);
        window.Play(stage);
        Assert.Null(Opening.TryTake(window.Window.View, stage));
        Assert.Equal(Brightest(1), Brightest(0.1f));
        Assert.Equal(0.1f, screen.Alpha);

        int Brightest(float alpha)
        {
            screen.Alpha = alpha;
            window.Play(stage);
            using var picture = Opening.TryTake(window.Window.View, stage);
            Assert.NotNull(picture);
            var pixels = new Color[picture.Width * picture.Height];
            picture.GetData(pixels);
            return pixels.Max(static pixel => Math.Min(pixel.R, pixel.B));
        }
    });

    [DrawnFact]
    public void In_winter_the_opening_lasts_until_the_winter_scenery_can_be_drawn() => OneWindow.With((window, stage) =>
    {
        StartScreenSchedule.Update([new() { Theme = StartScreens.WINTER, EndTime = long.MaxValue }]);
        var (art, scenery) = (window.Window.View.Art, stage.Host.Pictures[LoadingScreen.Today.Background]);
        // Another test may already have had its pixels made.
        scenery.Raster = null;
        var isReady = GameStart.PrepareFirstFrame(art, stage);
        StartScreenSchedule.Update([]);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            window.Window.View.Frame(stage, 0, seen: false);
            return isReady.IsCompleted;
        }, 30_000));
        Assert.NotNull(art.Find(scenery, 1, stays: false));
    });

    /// <summary>The window may have turned to full screen since, or the system has given it another size than it asked for.</summary>
    [DrawnFact]
    public void The_opening_picture_fills_a_window_that_has_become_larger() => OneWindow.With((window, stage) =>
    {
        var device = window.Window.GraphicsDevice;
        var options = new Options { Width = 320, Height = 180, DataFolder = stage.Host.DataFolder };
        using var red = new RenderTarget2D(device, options.Width, options.Height);
        using var larger = new RenderTarget2D(device, 960, 540);
        device.SetRenderTarget(red);
        device.Clear(Color.Red);
        device.SetRenderTarget(larger);
        new Opening(options).Save(red);

        Assert.True(SpinWait.SpinUntil(IsShown, 30_000));
        device.SetRenderTarget(null);
        var pixels = new Color[larger.Width * larger.Height];
        larger.GetData(pixels);
        Assert.Equal([Color.Red], pixels.Distinct());

        bool IsShown()
        {
            using var opening = new Opening(options);
            device.Clear(Color.Black);
            opening.Show(device);
            return opening.IsShown;
        }
    });
}
