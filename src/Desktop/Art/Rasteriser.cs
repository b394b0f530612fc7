using Quillfern.Engine.Drawing;
using SkiaSharp;
using Svg.Skia;

namespace Quillfern.Desktop.Art;

/// <summary>Turns drawings into pixels. Any thread.</summary>
internal static class Rasteriser
{
    public static Pixels Draw(Picture picture, float scale)
    {
        using var svg = new SKSvg();
        var drawing = svg.FromSvg(File.ReadAllText(picture.File!)) ?? throw new InvalidDataException($"{picture.Name} can't be read.");
        var (width, height) = (Math.Max(1, (int)MathF.Round(picture.Size.X * scale)), Math.Max(1, (int)MathF.Round(picture.Size.Y * scale)));
        return Paint(width, height, canvas =>
        {
            canvas.Scale(width / picture.Size.X, height / picture.Size.Y);
            canvas.ClipRect(new SKRect(0, 0, picture.Size.X, picture.Size.Y));
            canvas.DrawPicture(drawing);
        });
    }

    public static Pixels Paint(int width, int height, Action<SKCanvas> paint)
    {
        var info = new SKImageInfo(width + 2, height + 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var bitmap = new SKBitmap(info);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(1, 1);
        paint(canvas);
        canvas.Flush();
        return new Pixels(bitmap.Bytes, info.Width, info.Height);
    }
}
