using System.Collections.Concurrent;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Art;

/// <summary>A few threads of low priority that make pixels, from the cache or from the drawing.</summary>
internal sealed class Workshop : IDisposable
{
    private readonly BlockingCollection<Raster> m_Orders = [];
    private readonly ConcurrentQueue<(Raster Raster, Pixels? Pixels)> m_Finished = new();
    private readonly PixelCache m_Cache;

    public Workshop(PixelCache cache)
    {
        m_Cache = cache;
        for (var i = 0; i < Workers; i++)
            new Thread(Work) { IsBackground = true, Name = "Pictures", Priority = ThreadPriority.BelowNormal }.Start();
    }

    /// <summary>How many pictures are made at the same time.</summary>
    public static int Workers { get; } = Math.Clamp(Environment.ProcessorCount - 1, 1, 4);

    public void Order(Raster raster) => m_Orders.Add(raster);

    public bool TryTake(out Raster raster, out Pixels? pixels)
    {
        var taken = m_Finished.TryDequeue(out var finished);
        (raster, pixels) = finished;
        return taken;
    }

    public void Dispose()
    {
        m_Orders.CompleteAdding();
        m_Cache.Trim();
    }

    private void Work()
    {
        foreach (var raster in m_Orders.GetConsumingEnumerable())
        {
            Pixels? pixels = null;
            try
            {
                var made = Make(raster);
                raster.IsSolid = made.AreSolid();
                pixels = made;
            }
            catch (Exception fault) when (raster.Picture.Encoded is not null)
            {
                Log.Warning($"The downloaded picture {raster.Picture.Name} can't be shown: {fault.Message}");
            }
            catch (Exception fault)
            {
                Log.Error($"The picture {raster.Picture.Name} can't be drawn.", fault);
            }
            m_Finished.Enqueue((raster, pixels));
        }
    }

    /// <summary>Reads the pixels from the cache or makes them, which takes a while. Can be called on any thread.</summary>
    public Pixels Make(Raster raster)
    {
        if (raster.Picture.Encoded is { } encoded) return Rasteriser.Decode(encoded, raster);
        var drawing = File.ReadAllBytes(raster.Picture.File ?? throw new InvalidOperationException("The picture has no file."));
        var name = PixelCache.NameOf(drawing, raster.Width, raster.Height);
        var (width, height) = (raster.Width + 2, raster.Height + 2);
        if (m_Cache.TryRead(name, width * height * 4, out var kept)) return new Pixels(kept, width, height);
        var pixels = Rasteriser.Draw(drawing, raster);
        m_Cache.Write(name, pixels.Bytes);
        return pixels;
    }
}
