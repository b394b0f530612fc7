using Microsoft.Xna.Framework;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Desktop.Window;
using Quillfern.Game.Core.Loading.View;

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
}
