using System.Numerics;
using Quillfern.Desktop.Art;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using SkiaSharp;

namespace Quillfern.Desktop.Tests.Drawing;

public sealed class ArtStoreTests
{
    [DrawnFact]
    public void What_grows_is_not_made_anew_each_frame_and_is_sharp_in_the_end() => OneWindow.With((window, stage) =>
    {
        var image = new Image(new Picture("test", new Vector2(100)) { File = stage.Host.Pictures["icons/star"].File }) { Size = new Vector2(200) };
        stage.Root.Add(image);
        for (var i = 1; i <= 100; i++)
        {
            image.Scale = new Vector2(i * 0.013f);
            window.Window.View.Frame(stage, 1 / 60f, seen: false);
        }
        window.Play(stage);
        var rasters = ((Artwork)image.Picture!.Raster!).Rasters;
        Assert.InRange(rasters.Count, 1, 5);
        // 200 units wide, 1.3 times as large, in a window of half the design's size.
        Assert.Equal(130, rasters[^1].Width);
    });

    [DrawnTheory]
    [InlineData("whole", true)]
    [InlineData("cut", false)]
    [InlineData("text", false)]
    [InlineData("huge", false)]
    public void Downloaded_pictures_are_shown_or_left_out_but_never_do_harm(string kind, bool isShown) => OneWindow.With((window, stage) =>
    {
        var picture = new Picture(kind, new Vector2(64)) { Encoded = Encode(kind) };
        stage.Root.Add(new Image(picture) { Size = new Vector2(128) });
        window.Play(stage);
        using var seen = window.Look(stage);
        Assert.Equal(isShown ? new SKColor(0xFF, 0, 0) : seen.GetPixel(0, 0), seen.GetPixel(seen.Width / 2, seen.Height / 2));
    });

    private static byte[] Encode(string kind)
    {
        if (kind == "text") return "<html>404</html>"u8.ToArray();
        using var bitmap = new SKBitmap(kind == "huge" ? 8000 : 64, kind == "huge" ? 8000 : 64);
        bitmap.Erase(SKColors.Red);
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return kind == "cut" ? data.ToArray()[..40] : data.ToArray();
    }
}
