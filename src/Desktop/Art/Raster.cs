using Quillfern.Desktop.Drawing;
using Quillfern.Engine.Drawing;

namespace Quillfern.Desktop.Art;

/// <summary>A picture in one size. Without a spot it is still being made, or can't be.</summary>
internal sealed class Raster(Picture picture, float scale)
{
    public Picture Picture => picture;

    /// <summary>Pixels for one unit of the picture's own size.</summary>
    public float Scale => scale;
    public int Width { get; } = Math.Max(1, (int)MathF.Round(picture.Size.X * scale));
    public int Height { get; } = Math.Max(1, (int)MathF.Round(picture.Size.Y * scale));

    /// <summary>What the raster holds: its pixels, and the download behind them.</summary>
    public int Bytes => Width * Height * 4 + (picture.Encoded?.Length ?? 0);

    public Spot? Spot { get; set; }

    /// <summary>The picture hides all that lies under it.</summary>
    public bool IsSolid { get; set; }

    /// <summary>The workshop doesn't have the raster yet.</summary>
    public bool IsWaiting { get; set; }

    /// <summary>Nothing more will come: the raster has a spot, or has failed.</summary>
    public bool IsDone { get; set; }

    /// <summary>The frame in which it was last drawn.</summary>
    public long Drawn { get; set; }
}

/// <summary>All sizes of a picture; the store keeps it in <see cref="Picture.Raster"/>.</summary>
internal sealed class Artwork
{
    public List<Raster> Rasters { get; } = [];

    /// <summary>The answer to the last question, which is asked again in nearly every frame.</summary>
    public Raster? Last { get; set; }
    public float LastScale { get; set; }

    /// <summary>The frame in which the latest size was asked for.</summary>
    public long OrderedAt { get; set; }

    /// <summary>How often the picture was wanted while it moved, before anything of it was there.</summary>
    public int Asked { get; set; }
}
