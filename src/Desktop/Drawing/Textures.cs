using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Drawing;

internal static class Textures
{
    /// <summary>Copies premultiplied pixels, four bytes each, into a part of a texture.</summary>
    public static void Upload(this Texture2D texture, Rectangle place, ReadOnlyMemory<byte> pixels)
    {
        if (!MemoryMarshal.TryGetArray(pixels, out var array) || array.Array is null) throw new ArgumentException("No array.", nameof(pixels));
        texture.SetData(0, place, array.Array, array.Offset, place.Width * place.Height * 4);
    }
}
