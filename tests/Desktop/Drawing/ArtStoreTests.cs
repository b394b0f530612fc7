using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Art;
using Quillfern.Desktop.Drawing;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using SkiaSharp;

namespace Quillfern.Desktop.Tests.Drawing;

public sealed class ArtStoreTests
{
    [DrawnFact]
    public void A_growing_image_is_not_redrawn_in_every_frame_but_ends_up_sharp() => OneWindow.With((window, stage) =>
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
        // The picture is 200 units wide and drawn 1.3 times as large, but the window has only half the design's size.
        Assert.Equal(130, rasters[^1].Width);
    });

    [DrawnFact]
    public void A_turning_picture_is_not_made_while_it_is_seen_from_its_edge() => OneWindow.With((window, stage) =>
    {
        var image = new Image(new Picture("test", new Vector2(100)) { File = stage.Host.Pictures["icons/star"].File }) { Scale = new Vector2(0, 1) };
        stage.Root.Add(image);
        window.Play(stage);
        Assert.Empty(((Artwork)image.Picture!.Raster!).Rasters);
    });

    [DrawnFact]
    public void A_picture_that_a_node_draws_larger_and_larger_is_not_redrawn_in_every_frame() => OneWindow.With((window, stage) =>
    {
        var picture = new Picture("test", new Vector2(100)) { File = stage.Host.Pictures["icons/star"].File };
        var side = 20f;
        stage.Root.Add(new Drawn(painter => painter.Draw(picture, new Box(0, 0, side, side), Colour.White)));
        for (; side < 200; side += 2) window.Window.View.Frame(stage, 1 / 60f, seen: false);
        Assert.InRange(((Artwork)picture.Raster!).Rasters.Count, 1, 8);
    });

    [DrawnFact]
    public void Pictures_that_have_not_been_drawn_for_long_are_freed_and_loaded_again_when_needed() => OneWindow.With((window, stage) =>
    {
        var graphics = window.Window.Services.GetService<IGraphicsDeviceService>();
        using var atlas = new Atlas(graphics);
        using var store = new ArtStore(graphics, atlas, stage.Host.DataFolder, 1) { Room = 1 << 20 };
        // A downloaded file may be much larger than the pixels shown of it.
        byte[] heavy = [.. Encode("whole"), .. new byte[2 << 20]];
        Picture[] pictures = [.. new[] { "small", "large", "heavy" }.Select(
            name => new Picture(name, new Vector2(64)) { Encoded = name == "heavy" ? heavy : Encode("whole") })];
        Assert.All(pictures, picture => Assert.NotNull(Wait(picture)));

        for (var i = 0; i < 3000; i++)
        {
            store.BeginFrame(1);
            store.Find(pictures[0], 1, stays: true);
        }
        Assert.Single(((Artwork)pictures[0].Raster!).Rasters);
        Assert.All(pictures[1..], static picture => Assert.Empty(((Artwork)picture.Raster!).Rasters));
        Assert.NotNull(Wait(pictures[1]));

        Spot? Wait(Picture picture)
        {
            for (var i = 0; i < 10_000 && store.Find(picture, picture.Name == "large" ? 12 : 1, stays: true) is null; i++)
            {
                store.BeginFrame(1);
                Thread.Sleep(1);
            }
            return store.Find(picture, picture.Name == "large" ? 12 : 1, stays: true);
        }
    });

    [DrawnFact]
    public void Pictures_are_prepared_with_at_most_4096_pixels_whatever_size_was_saved() => OneWindow.With((window, stage) =>
    {
        var cache = Directory.CreateDirectory(Path.Combine(stage.Host.DataFolder, "sizes")).FullName;
        File.WriteAllText(Path.Combine(cache, "picture-sizes.txt"), "icons/star 90");
        var graphics = window.Window.Services.GetService<IGraphicsDeviceService>();
        using var atlas = new Atlas(graphics);
        using var store = new ArtStore(graphics, atlas, cache, windowScale: 2);
        var picture = new Picture("icons/star", new Vector2(1000, 10)) { File = stage.Host.Pictures["icons/star"].File };
        _ = store.Prepare([picture]);
        Assert.Equal(4096, Assert.Single(((Artwork)picture.Raster!).Rasters).Width);
    });

    [DrawnFact]
    public void Pictures_on_the_screen_come_before_those_prepared_for_later() => OneWindow.With((window, stage) =>
    {
        var graphics = window.Window.Services.GetService<IGraphicsDeviceService>();
        using var atlas = new Atlas(graphics);
        using var store = new ArtStore(graphics, atlas, stage.Host.DataFolder, 1);
        Picture[] pictures = [.. Enumerable.Range(0, 20).Select(i => new Picture($"{i}", new Vector2(64)) { Encoded = Encode("whole") })];
        var prepared = store.Prepare(pictures[1..], isForLater: true);
        store.Find(pictures[0], 1, stays: true);
        store.Find(pictures[19], 1, stays: true);
        store.Find(pictures[18], 2, stays: true);
        Assert.Equal(["0", "18", "19"], pictures.Where(static picture => Rasters(picture).Exists(static raster => !raster.IsWaiting))
            .Select(static picture => picture.Name));

        Assert.True(SpinWait.SpinUntil(() =>
        {
            store.BeginFrame(1);
            return prepared.IsCompleted;
        }, 30_000));
        Assert.All(pictures, static picture => Assert.NotNull(Rasters(picture)[0].Spot));

        static List<Raster> Rasters(Picture picture) => ((Artwork)picture.Raster!).Rasters;
    });

    [Fact]
    public void The_picture_cache_deletes_its_oldest_files_when_the_game_ends()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-cache-");
        foreach (var days in (int[])[1, 3, 2])
        {
            var path = Path.Combine(folder.FullName, $"{days} days");
            using (var file = File.Create(path)) file.SetLength(100 << 20);
            File.SetLastAccessTimeUtc(path, DateTime.UtcNow.AddDays(-days));
        }
        new Workshop(new PixelCache(folder.FullName)).Dispose();
        Assert.Equal(["1 days", "2 days"], folder.GetFiles().Select(static file => file.Name).Order());
        folder.Delete(recursive: true);
    }

    [DrawnTheory]
    [InlineData("whole", true)]
    [InlineData("cut", false)]
    [InlineData("text", false)]
    [InlineData("huge", false)]
    public void Damaged_downloaded_pictures_are_not_shown(string kind, bool isShown) => OneWindow.With((window, stage) =>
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
