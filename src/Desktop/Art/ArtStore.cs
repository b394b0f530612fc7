using System.Collections.Concurrent;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Drawing;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Art;

/// <summary>Makes pictures ready in the background and knows where their pixels lie.</summary>
internal sealed class ArtStore(GraphicsDevice device, Atlas atlas)
{
    private const int LARGEST_IN_ATLAS = 512;

    private sealed class Artwork
    {
        public Spot? Spot { get; set; }
    }

    private readonly ConcurrentQueue<(Artwork Artwork, Pixels Pixels)> m_Ready = new();
    private int m_Busy;

    public bool IsBusy => Volatile.Read(ref m_Busy) > 0;

    /// <summary>Null until the picture is ready.</summary>
    public Spot? Find(Picture picture, float scale)
    {
        if (picture.Raster is Artwork artwork) return artwork.Spot;
        picture.Raster = artwork = new Artwork();
        if (picture.File is null) return null;
        Interlocked.Increment(ref m_Busy);
        ThreadPool.QueueUserWorkItem(_ => Make(picture, artwork, scale));
        return null;
    }

    /// <summary>Brings finished pixels to the graphics card. Game thread, once per frame.</summary>
    public void Upload()
    {
        while (m_Ready.TryDequeue(out var ready))
        {
            ready.Artwork.Spot = Place(ready.Pixels);
            Interlocked.Decrement(ref m_Busy);
        }
    }

    private void Make(Picture picture, Artwork artwork, float scale)
    {
        try
        {
            m_Ready.Enqueue((artwork, Rasteriser.Draw(picture, scale)));
        }
        catch (Exception fault)
        {
            Log.Error($"The picture {picture.Name} can't be drawn.", fault);
            Interlocked.Decrement(ref m_Busy);
        }
    }

    private Spot Place(Pixels pixels)
    {
        if (Math.Max(pixels.Width, pixels.Height) <= LARGEST_IN_ATLAS) return atlas.Add(pixels.Bytes, pixels.Width, pixels.Height);
        var texture = new Texture2D(device, pixels.Width, pixels.Height);
        texture.Upload(texture.Bounds, pixels.Bytes);
        return new Spot(texture, new Rectangle(1, 1, pixels.Width - 2, pixels.Height - 2));
    }
}
