using System.Numerics;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;
using SkiaSharp;

namespace Quillfern.Desktop.Tests.Drawing;

public sealed class PainterTests
{
    [DrawnFact]
    public void Colour_light_grey_fade_and_clip_reach_the_pixels() => Draw(
        painter =>
        {
            painter.Fill(new Box(-960, -540, 1920, 1080), "#204060", "#204060");
            painter.Fill(new Box(-900, 0, 100, 100), "#FF000080", "#FF000080");
            painter.Light = true;
            painter.Fill(new Box(-700, 0, 100, 100), "#402010", "#402010");
            painter.Light = false;
            painter.Grey = 1;
            painter.Fill(new Box(-500, 0, 100, 100), "#FF0000", "#FF0000");
            painter.Grey = 0;
            painter.PushClip(new Box(-300, 0, 50, 100));
            painter.Fill(new Box(-300, 0, 100, 100), "#FFFFFF", "#FFFFFF");
            painter.PopClip();
            painter.Alpha = 0.5f;
            painter.Fill(new Box(-100, 0, 100, 100), "#000000", "#000000");
        },
        picture =>
        {
            Same("#902030", picture, -850, 50);
            Same("#606070", picture, -650, 50);
            Same("#4D4D4D", picture, -450, 50);
            Same("#FFFFFF", picture, -275, 50);
            Same("#204060", picture, -225, 50);
            Same("#102030", picture, -50, 50);
        });

    [DrawnFact]
    public void A_background_that_fades_lets_through_what_lies_under_it()
    {
        var found = new List<SKColor>();
        foreach (var alpha in (float[])[1, 0.5f])
            Draw(
                painter =>
                {
                    painter.Fill(new Box(-960, -540, 1920, 1080), "#FFFFFF", "#FFFFFF");
                    painter.Alpha = alpha;
                    painter.Draw(Stage.Current.Host.Pictures["scenes/village"], new Box(-960, -540, 1920, 1080), Colour.White);
                },
                picture => found.Add(picture.GetPixel(Across(0), Down(400))));
        Assert.InRange(found[0].Red, 0, 100);
        Assert.Equal((found[0].Red + 255) / 2, found[1].Red, 2.0);
    }

    [DrawnFact]
    public void Drawings_keep_their_order_even_if_two_of_them_share_a_picture() => Draw(
        static painter =>
        {
            var village = Stage.Current.Host.Pictures["scenes/village"];
            painter.Draw(village, new Box(-960, -540, 1920, 1080), Colour.White);
            painter.Fill(new Box(-200, 0, 400, 100), "#FF00FF", "#FF00FF");
            painter.Draw(village, new Box(0, -540, 1920, 1080), Colour.White);
        },
        static picture =>
        {
            Same("#FF00FF", picture, -100, 50);
            Assert.NotEqual(SKColor.Parse("#FF00FF"), picture.GetPixel(Across(100), Down(50)));
        });

    [DrawnFact]
    public void Corners_of_a_nine_slice_keep_their_size_in_any_box()
    {
        var art = new Dictionary<int, SKBitmap>();
        foreach (var width in (int[])[300, 900])
            Draw(
                painter => painter.DrawNine(Stage.Current.Host.Pictures["ui/frame_popup"], new Box(-900, -400, width, 700), Colour.White),
                picture => art[width] = picture.Copy());
        // The upper left corner measures 64 units in each direction.
        for (var x = -915; x < -836; x += 3)
            for (var y = 235; y < 315; y += 3)
                Assert.Equal(art[300].GetPixel(Across(x), Down(y)), art[900].GetPixel(Across(x), Down(y)));
    }

    [DrawnFact]
    public void See_through_outlines_do_not_darken_each_other()
    {
        // The letters stand so close that their outlines overlap. No pixel may get more than one layer of ink.
        var look = new TextLook("Test", "#00000000", "#00000000") { Outline = "#00000080", OutlineWidth = 0.25f };
        Draw(
            painter =>
            {
                painter.Fill(new Box(-960, -540, 1920, 1080), "#FFFFFF", "#FFFFFF");
                painter.Write("illness mill", look, 80, new Vector2(-600, 0), Colour.White);
            },
            picture => Assert.Equal(0x7F, picture.Pixels.Min(static pixel => pixel.Red), 6.0));
    }

    [DrawnFact]
    public void A_text_is_as_narrow_as_the_sign_on_which_it_stands() => OneWindow.With(
        (window, stage) =>
        {
            var sign = new Node { Scale = new Vector2(0.25f, 1) };
            sign.Add(new Drawn(painter => painter.Write("Hill", new TextLook("Test", "#FF00FF", "#FF00FF"), 200, new Vector2(-400, 0), Colour.White)));
            stage.Root.Add(sign);
            window.Play(stage);
            window.Look(stage).Dispose();
            using var picture = window.Look(stage);
            var ink = Enumerable.Range(0, 1920 * 1080).Where(i => picture.GetPixel(i % 1920, i / 1920) is { Red: > 200, Green: < 50, Blue: > 200 }).ToArray();
            Assert.InRange(ink.Max(static i => i % 1920) - ink.Min(static i => i % 1920), 50, 110);
            Assert.InRange(ink.Max(static i => i / 1920) - ink.Min(static i => i / 1920), 120, 200);
        },
        1920, 1080);

    [DrawnFact]
    public void As_many_particles_as_there_may_be_are_drawn() => OneWindow.With((window, stage) =>
    {
        var view = new ParticleView(new ParticleStyle("fx/spark") { Most = int.MaxValue, Lifetime = 100, Speed = (100, 500) });
        stage.Root.Add(view);
        view.Emitter.Emit(int.MaxValue);
        window.Play(stage);
        using var picture = window.Look(stage);
        Assert.Contains(picture.Pixels, pixel => pixel != picture.GetPixel(0, 0));
    });

    [DrawnFact]
    public void A_missing_picture_is_drawn_in_magenta()
    {
        var missing = new Picture("ui/nothing", new Vector2(128)) { IsMissing = true };
        Draw(painter => painter.Draw(missing, new Box(0, 0, 300, 300), Colour.White), picture => Same("#FF00FF", picture, 150, 299));
    }

    [DrawnFact]
    public void A_download_is_drawn_in_place_of_its_stand_in_and_keeps_its_proportions() => OneWindow.With(
        (window, stage) =>
        {
            using var red = new SKBitmap(64, 32);
            red.Erase(SKColors.Red);
            using var encoded = red.Encode(SKEncodedImageFormat.Png, 100);
            var fromWeb = new Picture("web", new Vector2(128)) { Shown = stage.Host.Pictures["icons/gift"] };
            stage.Root.Add(new Image(fromWeb) { Size = new Vector2(200) });
            window.Play(stage);
            fromWeb.Shown = new Picture("red", new Vector2(64, 32)) { Encoded = encoded.ToArray() };
            window.Play(stage);
            using var picture = window.Look(stage);
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(-99, -49), (98, 49)]) Same("#FF0000", picture, x, y);
            foreach (var y in (ReadOnlySpan<int>)[-60, 60]) Assert.Equal(picture.GetPixel(0, 0), picture.GetPixel(Across(0), Down(y)));
        },
        1920, 1080);

    [DrawnFact]
    public void A_photo_that_is_cut_to_a_shape_has_a_stand_in_until_it_can_be_drawn() => OneWindow.With(
        (window, stage) =>
        {
            using var red = new SKBitmap(64, 64);
            red.Erase(SKColors.Red);
            using var encoded = red.Encode(SKEncodedImageFormat.Png, 100);
            var shown = stage.Host.Pictures["icons/gift"];
            Vertex[] corners = [.. new Vector2[] { new(0, 1), new(1, 1), new(0.5f, 0) }.Select(static at => new Vertex(at * 200, at, Colour.White))];
            stage.Root.Add(new Drawn(painter => painter.DrawMesh(shown, corners, [0, 1, 2])));
            window.Play(stage);
            shown = new Picture("photo", new Vector2(64)) { Encoded = encoded.ToArray(), StandIn = shown };
            using var picture = window.Look(stage);
            Assert.NotEqual(picture.GetPixel(0, 0), picture.GetPixel(Across(100), Down(100)));
        },
        1920, 1080);

    private static void Draw(Action<Painter> draw, Action<SKBitmap> check) => OneWindow.With(
        (window, stage) =>
        {
            stage.Root.Add(new Drawn(draw));
            window.Play(stage);
            using var picture = window.Look(stage);
            check(picture);
        },
        1920, 1080);

    private static int Across(int x) => x + 960;
    private static int Down(int y) => 540 - y;

    private static void Same(string expected, SKBitmap picture, int x, int y)
    {
        var (wanted, found) = (SKColor.Parse(expected), picture.GetPixel(Across(x), Down(y)));
        Assert.True(
            Math.Abs(wanted.Red - found.Red) < 4 && Math.Abs(wanted.Green - found.Green) < 4 && Math.Abs(wanted.Blue - found.Blue) < 4,
            $"{found} in place of {expected} at {x}, {y}");
    }
}
