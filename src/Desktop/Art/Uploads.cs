using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Drawing;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Art;

/// <summary>
/// Brings pixels to the graphics card: small pictures onto atlas pages, large ones strip by strip, so that no frame waits long.
/// </summary>
internal sealed class Uploads(IGraphicsDeviceService graphics, Atlas atlas)
{
    private const int LARGEST_IN_ATLAS = 512, STRIP_BYTES = 1 << 20;
    private const float MILLISECONDS_IN_A_FRAME = 3;

    private long m_Start;
    private Texture2D? m_Texture;
    private Pixels m_Pixels;
    private int m_Row;

    private bool HasTime => Stopwatch.GetElapsedTime(m_Start).TotalMilliseconds < MILLISECONDS_IN_A_FRAME;

    /// <summary>The picture that is being uploaded, or null.</summary>
    public Raster? Current { get; private set; }

    public void BeginFrame() => m_Start = Stopwatch.GetTimestamp();

    public void Begin(Raster raster, Pixels pixels)
    {
        (Current, m_Pixels, m_Row) = (raster, pixels, 0);
        if (Math.Max(pixels.Width, pixels.Height) > LARGEST_IN_ATLAS) m_Texture = new Texture2D(graphics.GraphicsDevice, pixels.Width, pixels.Height);
    }

    /// <summary>
    /// Continues to upload the current picture. Returns false when the frame's time is used up. Without a limit, the picture is always
    /// completed.
    /// </summary>
    public bool GoOn(bool isLimited)
    {
        if (Current is not { } raster) return HasTime || !isLimited;
        if (m_Texture is null)
        {
            raster.Spot = atlas.Add(m_Pixels.Bytes, m_Pixels.Width, m_Pixels.Height);
            atlas.Upload();
        }
        else
        {
            var (width, stride) = (m_Pixels.Width, m_Pixels.Width * 4);
            while (m_Row < m_Pixels.Height)
            {
                if (isLimited && !HasTime) return false;
                var rows = Math.Min(m_Pixels.Height - m_Row, Math.Max(1, STRIP_BYTES / stride));
                m_Texture.Upload(new Rectangle(0, m_Row, width, rows), m_Pixels.Bytes.AsMemory(m_Row * stride, rows * stride));
                m_Row += rows;
            }
            raster.Spot = new Spot(m_Texture, new Rectangle(1, 1, width - 2, m_Pixels.Height - 2), raster.IsSolid);
        }
        (Current, m_Texture, m_Pixels) = (null, null, default);
        return HasTime || !isLimited;
    }
}
