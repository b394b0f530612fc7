using System.Runtime.InteropServices;

namespace Quillfern.Desktop.Art;

/// <summary>A rasterised picture: premultiplied, four bytes a pixel, with a transparent rim of one pixel.</summary>
internal readonly record struct Pixels(byte[] Bytes, int Width, int Height)
{
    /// <summary>Returns whether everything inside the rim is opaque. This looks at every pixel, which takes a moment.</summary>
    public bool AreSolid()
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(Bytes);
        for (var row = 1; row < Height - 1; row++)
            foreach (var pixel in pixels.Slice(row * Width + 1, Width - 2))
                if (pixel < 0xFF000000) return false;
        return true;
    }
}
