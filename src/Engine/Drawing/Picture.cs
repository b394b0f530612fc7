using System.Numerics;

namespace Quillfern.Engine.Drawing;

/// <summary>Borders that keep their size, and the empty room around the visible box, in the picture's own units.</summary>
public sealed record NineSlice(Edges Border, float Margin);

/// <summary>
/// A picture as the game knows it: its name and natural size. The host turns it into pixels in the size in which it is shown and keeps
/// them in <see cref="Raster"/>.
/// </summary>
public sealed class Picture(string name, Vector2 size, NineSlice? slice = null)
{
    public string Name { get; } = name;
    public Vector2 Size { get; } = size;
    public NineSlice? Slice { get; } = slice;

    /// <summary>The drawing's file, or null when <see cref="Encoded"/> holds it.</summary>
    public string? File { get; init; }

    /// <summary>A downloaded picture as it came.</summary>
    public byte[]? Encoded { get; init; }

    /// <summary>Stands for a picture that doesn't exist.</summary>
    public bool IsMissing { get; init; }

    /// <summary>A picture much like this one, which is drawn in its place until this one has pixels.</summary>
    public Picture? StandIn { get; set; }

    /// <summary>The host's own.</summary>
    public object? Raster { get; set; }
}
