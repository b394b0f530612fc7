using Quillfern.Desktop.Drawing;
using Quillfern.Engine.Drawing;

namespace Quillfern.Desktop.Art;

/// <summary>A picture in one size. Its spot is null while its pixels are being made, and stays null if that fails.</summary>
internal sealed class Raster(Picture picture, float scale)
{
    public Picture Picture => picture;

    /// <summary>Pixels for one unit of the picture's own size.</summary>
    public float Scale => scale;
    public int Width { get; } = Math.Max(1, (int)MathF.Round(picture.Size.X * scale));
    public int Height { get; } = Math.Max(1, (int)MathF.Round(picture.Size.Y * scale));

    /// <summary>The memory that the raster needs: its pixels and, for a downloaded picture, the file.</summary>
    public int Bytes => Width * Height * 4 + (picture.Encoded?.Length ?? 0);

    public Spot? Spot { get; set; }

    /// <summary>Whether the picture hides everything under it.</summary>
    public bool IsSolid { get; set; }

    /// <summary>Whether the raster still has to be handed to the <see cref="Workshop"/>, which makes its pixels.</summary>
    public bool IsWaiting { get; set; }

    /// <summary>Whether the raster is finished: it has a spot, or making its pixels has failed.</summary>
    public bool IsDone { get; set; }

    /// <summary>The number of the frame in which the raster was last drawn.</summary>
    public long Drawn { get; set; }
}

/// <summary>All sizes of a picture. The store keeps this object in <see cref="Picture.Raster"/>.</summary>
internal sealed class Artwork
{
    public List<Raster> Rasters { get; } = [];

    /// <summary>
    /// The raster that was chosen last, for the scale <see cref="LastScale"/>. Nearly every frame needs this raster again.
    /// </summary>
    public Raster? Last { get; set; }
    public float LastScale { get; set; }

    /// <summary>The number of the frame in which the latest size was ordered.</summary>
    public long OrderedAt { get; set; }

    /// <summary>The number of frames that needed the picture while it moved and had no pixels yet.</summary>
    public int Asked { get; set; }
}
