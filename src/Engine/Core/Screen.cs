using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine;

/// <summary>
/// The window, and the canvas that fills it. The canvas has at least the 1920 × 1080 units of the design; a wider or higher window adds
/// room at the sides or above and below.
/// </summary>
public sealed class Screen
{
    public static readonly Vector2 Design = new(1920, 1080);

    /// <summary>Canvas units in one world unit, the unit in which the flights of particles are measured.</summary>
    public const float WORLD_UNIT = 108;

    public int PixelWidth { get; private set; } = 1920;
    public int PixelHeight { get; private set; } = 1080;

    /// <summary>
    /// The part of the window, in pixels from its lower left corner, that isn't covered by anything of the device, such as a camera.
    /// </summary>
    public Box SafeArea { get; set; } = new(Vector2.Zero, Design);

    /// <summary>Pixels per canvas unit.</summary>
    public float Scale { get; private set; } = 1;
    public Vector2 Canvas { get; private set; } = Design;
    public float Ratio => Canvas.X / Canvas.Y;

    /// <summary>Raised after <see cref="Stage.Resize"/>, even if the size is the same as before.</summary>
    public readonly Event Resized = new();

    /// <summary>Pixels per canvas unit in a window of this size.</summary>
    public static float ScaleOf(int width, int height) => Math.Min(width / Design.X, height / Design.Y);

    public Vector2 FromPixels(Vector2 pixels) =>
        new((pixels.X - PixelWidth / 2f) / Scale, (PixelHeight / 2f - pixels.Y) / Scale);

    public Vector2 ToPixels(Vector2 canvas) => new(canvas.X * Scale + PixelWidth / 2f, PixelHeight / 2f - canvas.Y * Scale);

    internal void Set(int width, int height)
    {
        (PixelWidth, PixelHeight) = (Math.Max(width, 1), Math.Max(height, 1));
        SafeArea = new Box(0, 0, PixelWidth, PixelHeight);
        Scale = ScaleOf(PixelWidth, PixelHeight);
        Canvas = new Vector2(PixelWidth, PixelHeight) / Scale;
    }

    internal void Announce() => Resized.Raise();
}
