namespace Quillfern.Desktop.Art;

/// <summary>A rasterised picture: premultiplied, four bytes a pixel, with a transparent rim of one pixel.</summary>
internal readonly record struct Pixels(byte[] Bytes, int Width, int Height);
