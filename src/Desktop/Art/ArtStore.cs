using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Drawing;
using Quillfern.Engine.Drawing;

namespace Quillfern.Desktop.Art;

/// <summary>
/// Keeps the pixels of each picture in every size in which it is shown, and has missing ones made in the background. Pixels that haven't
/// been drawn for a while are released when memory grows. Used on the game thread only.
/// </summary>
internal sealed class ArtStore(IGraphicsDeviceService graphics, Atlas atlas, string cacheFolder, float windowScale) : IDisposable
{
    private const int LARGEST_SIDE = 4096;
    private const int FRAMES_TO_FORGET = 60 * 20;

    // A moving picture uses existing pixels if their scale is at least this share of the scale that it needs.
    private const float GOOD_ENOUGH = 0.7f;

    // The number of frames for which a moving picture waits before its first pixels are ordered, since it may soon have its final size.
    private const int PATIENCE = 2;

    // After the window has changed its size, or pixels of a picture were ordered, this many frames pass before pixels of another size are
    // ordered. Meanwhile, existing pixels are scaled, for example while the player resizes the window or a picture grows.
    public const int FRAMES_TO_SETTLE = 15;

    private readonly Workshop m_Workshop = new(new PixelCache(Path.Combine(cacheFolder, "pictures")));
    private readonly ShownSizes m_Sizes = new(Path.Combine(cacheFolder, "picture-sizes.txt"));
    private readonly Uploads m_Uploads = new(graphics, atlas);
    private readonly List<Raster> m_Rasters = [];
    private readonly List<(Raster[] Rasters, TaskCompletionSource Ready)> m_Awaited = [];

    /// <summary>
    /// Rasters that were ordered for later, the earliest first. A raster is begun sooner if its picture appears on the screen.
    /// </summary>
    private readonly Queue<Raster> m_Later = new();
    private float m_WindowScale = windowScale;
    private long m_Frame;
    private long m_SettledAt;
    private long m_Bytes;

    /// <summary>How many rasters aren't finished, and how many of these are in the workshop.</summary>
    private int m_Busy, m_Begun;

    /// <summary>
    /// The number of bytes that pixels and downloaded files may take. Above it, the pixels that weren't drawn for the longest time are
    /// released.
    /// </summary>
    public long Room { get; init; } = 384 << 20;

    public bool IsBusy => m_Busy > 0;

    /// <summary>
    /// Returns where the picture's pixels are, or null while there are none. The scale is in pixels per unit of the picture's own size. If
    /// the picture <paramref name="stays"/> as large as it is, pixels of exactly that size are made. Until they are ready, pixels of
    /// another size are returned.
    /// </summary>
    public Spot? Find(Picture picture, float scale, bool stays)
    {
        // A turning picture that is seen from its edge would be made one pixel wide, and look blurred until it is made again.
        if (scale == 0) return null;
        var artwork = picture.Raster as Artwork;
        if (artwork is not null && artwork.LastScale == scale && artwork.Last is { Spot: not null } last)
        {
            last.Drawn = m_Frame;
            return last.Spot;
        }
        if (artwork is null) picture.Raster = artwork = new Artwork();
        var found = Choose(picture, artwork, Bounded(picture, scale), stays);
        if (found is null) return null;
        found.Drawn = m_Frame;
        return found.Spot;
    }

    /// <summary>
    /// Has pictures made in the sizes in which they were shown before, or else in their own size. The task ends when they can be drawn or
    /// making them has failed.
    /// </summary>
    /// <param name="isForLater">Whether pictures that are on the screen are made before these.</param>
    public Task Prepare(IEnumerable<Picture> pictures, bool isForLater = false)
    {
        var rasters = new List<Raster>();
        foreach (var picture in pictures.Select(static picture => picture.Shown ?? picture))
        {
            if (picture.IsMissing) continue;
            if (picture.Raster is not Artwork artwork) picture.Raster = artwork = new Artwork();
            // The sizes are copied because an order can record a new one.
            foreach (var size in m_Sizes.Of(picture.Name).ToArray())
                rasters.Add(Order(picture, artwork, Bounded(picture, size * m_WindowScale), isForLater));
        }
        if (rasters.TrueForAll(static raster => raster.IsDone)) return Task.CompletedTask;
        var ready = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        m_Awaited.Add(([.. rasters], ready));
        return ready.Task;
    }

    /// <summary>
    /// Prepares the pictures that were shown first when the game was started for the first time. The task ends when they can be drawn or
    /// making them has failed.
    /// </summary>
    public Task ReadAhead(PictureBook pictures) => Prepare(m_Sizes.First.Where(pictures.Has).Select(name => pictures[name]).ToArray());

    /// <summary>Makes pixels that the caller uses itself, for example for the window's icon.</summary>
    public Task<Pixels> GetPixels(Picture picture, float scale) => Task.Run(() => m_Workshop.Make(new Raster(picture, scale)));

    /// <summary>
    /// Sends finished pixels to the graphics card. The first frame sends all of them, later ones only as many as fit into a few
    /// milliseconds.
    /// </summary>
    public void BeginFrame(float windowScale)
    {
        m_Frame++;
        if (windowScale != m_WindowScale) m_SettledAt = m_Frame + FRAMES_TO_SETTLE;
        m_WindowScale = windowScale;
        if (m_Busy > 0) Upload();
        while (m_Begun < Workshop.Workers && m_Later.TryDequeue(out var next)) Begin(next);
        if (m_Awaited.Count > 0) AnswerAwaited();
        if (m_Bytes > Room && m_Frame % 60 == 0) DropOldest();
    }

    public void Dispose()
    {
        m_Sizes.Save();
        m_Workshop.Dispose();
        foreach (var raster in m_Rasters)
            if (raster.Spot is { } spot && !atlas.IsPage(spot.Texture)) spot.Texture.Dispose();
    }

    private static float Bounded(Picture picture, float scale) => Math.Min(scale, LARGEST_SIDE / Math.Max(picture.Size.X, picture.Size.Y));

    private Raster? Choose(Picture picture, Artwork artwork, float scale, bool stays)
    {
        var width = Math.Max(1, (int)MathF.Round(picture.Size.X * scale));
        Raster? best = null, coming = null;
        foreach (var raster in artwork.Rasters)
        {
            if (raster.Width == width && raster.IsDone)
            {
                (artwork.Last, artwork.LastScale) = (raster, scale);
                return raster;
            }
            if (raster.Width == width || !stays && raster.Scale > scale * GOOD_ENOUGH) coming = raster;
            if (raster.Spot is not null && (best is null || IsBetter(raster.Scale, best.Scale, scale))) best = raster;
        }
        // The size of a moving picture may still change, so its first pixels are ordered only after a few frames. Pixels of another size
        // are ordered only some time after the last order and after the window's last change of size.
        var isTime = artwork.Rasters.TrueForAll(static raster => raster.IsWaiting)
            ? stays || ++artwork.Asked > PATIENCE
            : m_Frame >= Math.Max(m_SettledAt, artwork.OrderedAt + FRAMES_TO_SETTLE);
        if (coming is not null) Begin(coming);
        else if (isTime) Order(picture, artwork, scale);
        return best;
    }

    /// <summary>
    /// Whether pixels made at scale <paramref name="one"/> look better at the wanted scale than those made at <paramref name="other"/>.
    /// Pixels that are too small look blurred, so the next larger ones are best.
    /// </summary>
    private static bool IsBetter(float one, float other, float scale) => one >= scale ? other < scale || one < other : one > other;

    private Raster Order(Picture picture, Artwork artwork, float scale, bool isForLater = false)
    {
        var raster = new Raster(picture, scale) { Drawn = m_Frame, IsWaiting = true };
        if (artwork.Rasters.Find(known => known.Width == raster.Width) is { } known)
        {
            if (!isForLater) Begin(known);
            return known;
        }
        artwork.Rasters.Add(raster);
        artwork.OrderedAt = m_Frame;
        m_Rasters.Add(raster);
        m_Bytes += raster.Bytes;
        m_Busy++;
        if (isForLater) m_Later.Enqueue(raster);
        else Begin(raster);
        if (picture.File is not null) m_Sizes.Record(picture.Name, scale / m_WindowScale);
        return raster;
    }

    /// <summary>Hands a raster to the workshop, unless it has been handed over before.</summary>
    private void Begin(Raster raster)
    {
        if (!raster.IsWaiting) return;
        raster.IsWaiting = false;
        m_Begun++;
        m_Workshop.Order(raster);
    }

    private void AnswerAwaited()
    {
        for (var i = m_Awaited.Count - 1; i >= 0; i--)
        {
            if (!Array.TrueForAll(m_Awaited[i].Rasters, static raster => raster.IsDone)) continue;
            m_Awaited[i].Ready.SetResult();
            m_Awaited.RemoveAt(i);
        }
    }

    private void Upload()
    {
        m_Uploads.BeginFrame();
        while (true)
        {
            var under = m_Uploads.Current;
            var hasTime = m_Uploads.GoOn(isLimited: m_Frame > 1);
            if (under is not null && m_Uploads.Current is null) Finish(under);
            if (!hasTime || !m_Workshop.TryTake(out var raster, out var pixels)) return;
            if (pixels is { } made) m_Uploads.Begin(raster, made);
            else Finish(raster);
        }
    }

    private void Finish(Raster raster)
    {
        raster.IsDone = true;
        m_Busy--;
        m_Begun--;
    }

    private void DropOldest()
    {
        m_Rasters.Sort(static (a, b) => a.Drawn.CompareTo(b.Drawn));
        var count = 0;
        while (count < m_Rasters.Count && m_Bytes > Room / 2 && m_Rasters[count] is { IsDone: true } raster
            && raster.Drawn < m_Frame - FRAMES_TO_FORGET)
        {
            count++;
            m_Bytes -= raster.Bytes;
            if (raster.Picture.Raster is Artwork artwork)
            {
                artwork.Rasters.Remove(raster);
                if (artwork.Last == raster) artwork.Last = null;
            }
            if (raster.Spot is not { } spot) continue;
            if (atlas.IsPage(spot.Texture)) atlas.Remove(spot);
            else spot.Texture.Dispose();
        }
        m_Rasters.RemoveRange(0, count);
    }
}
