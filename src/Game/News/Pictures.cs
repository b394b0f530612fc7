using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;

namespace Quillfern.Game.News;

internal static class Pictures
{
    private const float FRAME = 6;

    /// <summary>A picture that fills its place, whatever its own shape. Null for what this version of the game doesn't know.</summary>
    public static Node? Filling(string address, Vector2 size) => DownloadManager.DrawingOf(address) is { } drawing
        ? new Node { Size = size, Clips = true, Content = { new Image(drawing) { Stretch = 0, Scaling = Scaling.Cover } } }
        : null;

    /// <summary>The picture of an address on paper, with a frame round it.</summary>
    public static Node? Framed(string address, Vector2 size) => Filling(address, size - new Vector2(2 * FRAME)) is { } picture
        ? new Node { Size = size, Content = { picture, new Frame("ui/frame_picture") { Stretch = 0 } } }
        : null;
}
