using System.Numerics;
using Quillfern.Desktop.Gallery;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using SkiaSharp;

namespace Quillfern.Desktop.Tests;

public sealed class WindowSizeTests
{
    private const float ROUNDING = 0.5f;

    [DrawnTheory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    public void No_control_and_no_text_is_cut_off(int width, int height) => OneWindow.With((_, stage) =>
    {
        var cut = new List<string>();
        foreach (var name in ExhibitTests.All)
        {
            var exhibit = ExhibitPicture.Build(Exhibits.All, name);
            stage.Root.Add(exhibit);
            for (var frame = 0; frame < 60; frame++) stage.Step(1 / 30f);
            cut.AddRange(Seen(exhibit).Where(node => !IsInside(node, stage.Screen.Canvas)).Select(node => $"{name}: {node.Name} in {node.Parent?.Name}"));
            exhibit.DestroyNow();
        }
        Assert.Empty(cut);
    }, width, height);

    [DrawnTheory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    public void An_image_at_rest_has_sharp_edges(int width, int height) => OneWindow.With((window, stage) =>
    {
        using var red = new SKBitmap(64, 64);
        red.Erase(SKColors.Red);
        using var encoded = red.Encode(SKEncodedImageFormat.Png, 100);
        stage.Root.Add(new Image(new Picture("red", new Vector2(64)) { Encoded = encoded.ToArray() })
        { Position = new Vector2(33.3f, 17.7f), Size = new Vector2(101.3f) });
        window.Play(stage);
        using var seen = window.Look(stage);
        Assert.Equal([seen.GetPixel(0, 0), SKColors.Red], seen.Pixels.Distinct());
    }, width, height);

    [DrawnFact]
    public void The_table_stays_in_sight_when_the_window_takes_another_shape() => OneWindow.With((window, stage) =>
    {
        stage.Root.Add(ExhibitPicture.Build(Exhibits.All, "Table for 5"));
        window.Play(stage, seconds: 1);
        var before = Cloth();
        // When the window's shape changes in the game, the pictures for tall windows haven't been drawn yet.
        foreach (var name in stage.Host.Pictures.In("table")) if (name.EndsWith("_tall", StringComparison.Ordinal)) stage.Host.Pictures[name].Raster = null;
        stage.Resize(800, 600);
        window.Window.View.Frame(stage, 0, seen: false);
        var after = Cloth();
        Assert.True(Math.Abs(before.Green - after.Green) < 40, $"{before} became {after}");

        // Returns the colour to the left of the cards, where only the table's cloth can be seen.
        SKColor Cloth()
        {
            using var seen = window.Look(stage);
            return seen.GetPixel((int)(seen.Width * 0.3f), seen.Height / 2);
        }
    });

    /// <summary>
    /// Lists the texts and controls that the player can see. What a scroll view or a page cuts off isn't listed, since the player can
    /// scroll there.
    /// </summary>
    private static IEnumerable<Node> Seen(Node node)
    {
        if (!node.Active || !node.IsInSight || node.Alpha < 0.02f || node.Clips) yield break;
        if (node is Pressable or Label { Text.IsEmpty: false }) yield return node;
        foreach (var below in node.Children.SelectMany(Seen)) yield return below;
    }

    private static bool IsInside(Node node, Vector2 canvas)
    {
        var box = node.Box;
        return Fits(node.ToWorld(box.Corner)) && Fits(node.ToWorld(box.Corner + box.Size));

        bool Fits(Vector2 corner) => MathF.Abs(corner.X) <= canvas.X / 2 + ROUNDING && MathF.Abs(corner.Y) <= canvas.Y / 2 + ROUNDING;
    }
}
