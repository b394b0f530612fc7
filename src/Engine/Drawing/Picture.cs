using System.Numerics;

namespace Quillfern.Engine.Drawing;

/// <summary>
/// The borders of a picture that keep their size, and the width of the empty margin around its visible box, both in the picture's own
/// units.
/// </summary>
public sealed record NineSlice(Edges Border, float Margin);

/// <summary>
/// A picture's name and natural size. The host turns the picture into pixels of the size in which it is shown, and keeps the pixels in
/// <see cref="Raster"/>.
/// </summary>
public sealed class Picture(string name, Vector2 size, NineSlice? slice = null)
{
    public string Name { get; } = name;
    public Vector2 Size { get; } = size;
    public NineSlice? Slice { get; } = slice;

    /// <summary>The file of a drawing. Null for downloaded pictures, and for the placeholder of a missing one.</summary>
    public string? File { get; init; }

    /// <summary>The bytes of a downloaded picture in its file format. Null for all other pictures.</summary>
    public byte[]? Encoded { get; init; }

    /// <summary>Whether this is the placeholder for a picture that doesn't exist.</summary>
    public bool IsMissing { get; init; }

    /// <summary>
    /// A similar picture, which <see cref="Painter.Draw"/> and <see cref="Painter.DrawMesh"/> show in place of this one until this one has pixels.
    /// </summary>
    public Picture? StandIn { get; set; }

    /// <summary>
    /// What is shown for a picture from the web: first a drawing, then the picture itself, when it has been downloaded. Null for all others.
    /// </summary>
    public Picture? Shown { get; set; }

    /// <summary>What the host keeps for this picture, such as its pixels. Null until the host has first needed the picture.</summary>
    public object? Raster { get; set; }
}
