using SkiaSharp;
using Svg.Skia;

namespace Quillfern.Desktop.Art;

/// <summary>Turns drawings and downloaded pictures into pixels. Can be used on any thread.</summary>
internal static class Rasteriser
{
    private const int MOST_BYTES = 4 << 20, MOST_PIXELS = 16 << 20;

    public static Pixels Draw(byte[] drawing, Raster raster)
    {
        using var svg = new SKSvg();
        using var text = new MemoryStream(drawing);
        var picture = svg.Load(text) ?? throw new InvalidDataException("This is no SVG drawing.");
        var size = raster.Picture.Size;
        return Paint(raster.Width, raster.Height, canvas =>
        {
            canvas.Scale(raster.Width / size.X, raster.Height / size.Y);
            canvas.ClipRect(new SKRect(0, 0, size.X, size.Y));
            canvas.DrawPicture(picture);
        });
    }

    /// <summary>
    /// Decodes a downloaded picture. Its width and height are checked before it is unpacked, since a broken or malicious file could need
    /// any amount of memory.
    /// </summary>
    public static Pixels Decode(byte[] encoded, Raster raster)
    {
        if (encoded.Length > MOST_BYTES) throw new InvalidDataException($"It has {encoded.Length} bytes.");
        using var data = SKData.CreateCopy(encoded);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("Its format is unknown.");
        var info = codec.Info;
        if ((long)info.Width * info.Height > MOST_PIXELS) throw new InvalidDataException($"It has {info.Width} × {info.Height} pixels.");
        using var bitmap = new SKBitmap(info.WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Premul));
        if (codec.GetPixels(bitmap.Info, bitmap.GetPixels()) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
            throw new InvalidDataException("It is broken.");
        using var image = SKImage.FromBitmap(bitmap);
        var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        return Paint(raster.Width, raster.Height, canvas => canvas.DrawImage(image, new SKRect(0, 0, raster.Width, raster.Height), smooth));
    }

    /// <summary>
    /// Returns the pixels that <paramref name="paint"/> draws in an area of this size, with a transparent rim of one pixel around them.
    /// </summary>
    public static Pixels Paint(int width, int height, Action<SKCanvas> paint)
    {
        var info = new SKImageInfo(width + 2, height + 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        var bytes = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* pixels = bytes)
            {
                using var surface = SKSurface.Create(info, (nint)pixels, info.RowBytes) ?? throw new InvalidOperationException("No surface.");
                surface.Canvas.Translate(1, 1);
                paint(surface.Canvas);
                surface.Canvas.Flush();
            }
        }
        return new Pixels(bytes, info.Width, info.Height);
    }
}
