using System.Diagnostics;
using System.IO.Compression;
using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Art;
using Quillfern.Desktop.Drawing;
using Quillfern.Engine;
using Quillfern.GameBase.Core.Loading.View;

namespace Quillfern.Desktop.Window;

/// <summary>
/// Shows a picture that an earlier start has saved, so that the first frame has the logo long before the game can draw it. If no picture is
/// stored for this size and language, the frame has one plain colour.
/// </summary>
internal sealed class Opening : IDisposable
{
    private const int VERSION = 2;

    private static readonly TimeSpan m_Longest = TimeSpan.FromSeconds(3);

    /// <summary>How long a frame may wait for the picture to be read.</summary>
    private static readonly TimeSpan m_LongestRead = TimeSpan.FromSeconds(0.1);
    private static readonly Task<byte[]?> m_None = Task.FromResult<byte[]?>(null);

    private readonly PixelCache m_Cache;
    private readonly string m_Name;
    private readonly int m_Width, m_Height;
    private Task<byte[]?> m_Pixels;
    private readonly long m_Start = Stopwatch.GetTimestamp();
    private Texture2D? m_Texture;
    private TriangleBatch? m_Batch;

    /// <summary>Begins to read the picture in the background, while the system creates the window.</summary>
    public Opening(Options options)
    {
        (m_Width, m_Height) = (options.Width, options.Height);
        m_Cache = new PixelCache(options.CacheFolder) { Packing = CompressionLevel.NoCompression };
        m_Name = $"opening-{VERSION}-{options.Language}-{m_Width}x{m_Height}";
        m_Pixels = Task.Run(() => m_Cache.TryRead(m_Name, m_Width * m_Height * 4, out var pixels) ? pixels : null);
    }

    /// <summary>
    /// Ends when the pictures for the game's own first frame are ready. The opening is shown until then, so that these pictures don't
    /// appear one by one. After three seconds, the opening ends in any case.
    /// </summary>
    public Task Awaited { private get; set; } = Task.CompletedTask;

    public bool IsOver => Awaited.IsCompleted || Stopwatch.GetElapsedTime(m_Start) > m_Longest;

    /// <summary>Whether the picture has been shown.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Draws the picture over the whole window, unless reading it takes too long.</summary>
    public void Show(GraphicsDevice device)
    {
        if (!m_Pixels.Wait(m_LongestRead) || m_Pixels.Result is not { } pixels) return;
        if (m_Texture is null)
        {
            m_Texture = new Texture2D(device, m_Width, m_Height);
            m_Texture.SetData(pixels);
        }
        var batch = m_Batch ??= new TriangleBatch(device);
        batch.Begin(new Vector2(2), device.Viewport.Bounds);
        var corners = batch.TakeQuad(m_Texture);
        for (var i = 0; i < 4; i++)
        {
            var (right, down) = (i is 1 or 2 ? 1 : 0, i >= 2 ? 1 : 0);
            corners[i] = new Corner
            {
                Position = new(right * 2 - 1, 1 - down * 2, 0, 1),
                Color = Microsoft.Xna.Framework.Color.White,
                TextureCoordinate = new(right, down),
            };
        }
        batch.Flush();
        IsShown = true;
    }

    public void Dispose()
    {
        m_Texture?.Dispose();
        m_Batch?.Dispose();
        (m_Texture, m_Batch, m_Pixels) = (null, null, m_None);
    }

    /// <summary>
    /// Takes a picture of the game's own first screen, or returns null until that screen is complete. When the game is started for the very
    /// first time, the screen is still fading in, but the picture shows it at full opacity.
    /// </summary>
    public static RenderTarget2D? TryTake(StageView view, Stage stage)
    {
        if (view.Art.IsBusy || stage.Root.Find<MainLoadingScreen>().FirstOrDefault() is not { Alpha: > 0 } screen) return null;
        var alpha = screen.Alpha;
        screen.Alpha = 1;
        var picture = view.TakePicture(stage);
        screen.Alpha = alpha;
        return picture;
    }

    /// <summary>Stores a picture for the next start, unless the window has changed its size.</summary>
    public void Save(RenderTarget2D picture)
    {
        if (picture.Width != m_Width || picture.Height != m_Height) return;
        var pixels = new byte[m_Width * m_Height * 4];
        picture.GetData(pixels);
        Task.Run(() =>
        {
            m_Cache.Write(m_Name, pixels);
            // Each size of the window has a picture of its own, so there would be more and more of them.
            m_Cache.Trim();
        });
    }
}
