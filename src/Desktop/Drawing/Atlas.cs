using Microsoft.Xna.Framework.Graphics;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// The place of a picture's pixels: a whole texture, or a part of an atlas page. The area leaves out the transparent rim. A solid spot
/// hides everything under it.
/// </summary>
internal sealed record Spot(Texture2D Texture, Rectangle Area, bool IsSolid = false)
{
    public float Left { get; } = (float)Area.Left / Texture.Width;
    public float Top { get; } = (float)Area.Top / Texture.Height;
    public float Right { get; } = (float)Area.Right / Texture.Width;
    public float Bottom { get; } = (float)Area.Bottom / Texture.Height;
}

/// <summary>
/// Pages on which letters and small pictures lie side by side, so that a screen is drawn with few calls. Every page has a white corner
/// for plain colour.
/// </summary>
internal sealed class Atlas(IGraphicsDeviceService graphics) : IDisposable
{
    /// <summary>The length of a page's sides in pixels. Pages are large so that everything on a screen is on one page, or on few.</summary>
    private const int SIDE = 4096;

    /// <summary>A texture coordinate at which every page is white, across as well as down.</summary>
    public const float WHITE = 2f / SIDE;

    private readonly List<Page> m_Pages = [];
    private readonly List<(Texture2D Texture, Rectangle Place, ReadOnlyMemory<byte> Pixels)> m_Waiting = [];

    /// <summary>The newest page, for drawings that need only a white corner.</summary>
    public Texture2D Any => (m_Pages.Count > 0 ? m_Pages[^1] : AddPage()).Texture;

    public bool IsPage(Texture2D? texture)
    {
        foreach (var page in m_Pages)
            if (page.Texture == texture) return true;
        return false;
    }

    /// <summary>
    /// Reserves a part of a page for premultiplied pixels with a transparent rim of one pixel. The next <see cref="Upload"/> copies the
    /// pixels there.
    /// </summary>
    public Spot Add(ReadOnlyMemory<byte> pixels, int width, int height)
    {
        for (var i = m_Pages.Count - 1; i >= 0; i--)
            if (m_Pages[i].TryPlace(width, height, out var found)) return Put(m_Pages[i], found, pixels);
        var page = AddPage();
        return page.TryPlace(width, height, out var place) ? Put(page, place, pixels) : throw new ArgumentException("Too large for a page.");
    }

    /// <summary>
    /// Copies all newly added pixels to the graphics card. Must not be called while a frame is being drawn: the driver would first finish
    /// what it has begun to draw from the same page, and the frame would wait for that.
    /// </summary>
    public void Upload()
    {
        foreach (var (texture, place, pixels) in m_Waiting) texture.Upload(place, pixels);
        m_Waiting.Clear();
    }

    public void Remove(Spot spot)
    {
        foreach (var page in m_Pages)
            if (page.Texture == spot.Texture) page.Free(spot.Area);
    }

    public void Dispose()
    {
        foreach (var page in m_Pages) page.Texture.Dispose();
    }

    private Spot Put(Page page, Rectangle place, ReadOnlyMemory<byte> pixels)
    {
        m_Waiting.Add((page.Texture, place, pixels));
        place.Inflate(-1, -1);
        return new Spot(page.Texture, place);
    }

    private Page AddPage()
    {
        var page = new Page(new Texture2D(graphics.GraphicsDevice, SIDE, SIDE));
        m_Pages.Add(page);
        page.TryPlace(4, 4, out var corner);
        var white = new byte[4 * 4 * 4];
        Array.Fill(white, (byte)255);
        page.Texture.Upload(corner, white);
        return page;
    }

    /// <summary>
    /// A texture that is divided into three columns, and each column into rows, called shelves. On a shelf, pictures lie side by side. A
    /// removed picture leaves a gap there.
    /// </summary>
    private sealed class Page(Texture2D texture)
    {
        private sealed record Shelf(int Left, int Top, int Height, List<(int From, int To)> Gaps);

        /// <summary>
        /// Each shelf holds only pictures of about the same height, so many shelves stay nearly empty. Three columns make them shorter and
        /// waste less room.
        /// </summary>
        private const int COLUMNS = 3, COLUMN = SIDE / COLUMNS;
        private const int STEP = 8;
        private readonly List<Shelf> m_Shelves = [];
        private readonly int[] m_Used = new int[COLUMNS];

        public Texture2D Texture => texture;

        public bool TryPlace(int width, int height, out Rectangle place)
        {
            var needed = (height + STEP - 1) / STEP * STEP;
            foreach (var shelf in m_Shelves)
            {
                if (shelf.Height < needed || shelf.Height > needed + needed / 4) continue;
                if (TryPlace(shelf, width, height, out place)) return true;
            }
            place = default;
            var column = Array.FindIndex(m_Used, used => used + needed <= SIDE);
            if (width > COLUMN || column < 0) return false;
            var left = column * COLUMN;
            var added = new Shelf(left, m_Used[column], needed, [(left, left + COLUMN)]);
            m_Shelves.Add(added);
            m_Used[column] += needed;
            return TryPlace(added, width, height, out place);
        }

        private static bool TryPlace(Shelf shelf, int width, int height, out Rectangle place)
        {
            place = default;
            var at = shelf.Gaps.FindIndex(gap => gap.To - gap.From >= width);
            if (at < 0) return false;
            var (from, to) = shelf.Gaps[at];
            place = new Rectangle(from, shelf.Top, width, height);
            if (from + width == to) shelf.Gaps.RemoveAt(at);
            else shelf.Gaps[at] = (from + width, to);
            return true;
        }

        public void Free(Rectangle area)
        {
            var (from, to) = (area.Left - 1, area.Right + 1);
            var gaps = m_Shelves.Find(shelf => shelf.Top == area.Top - 1 && shelf.Left == from / COLUMN * COLUMN)?.Gaps;
            if (gaps is null) return;
            var after = gaps.FindIndex(gap => gap.From >= to);
            if (after < 0) after = gaps.Count;
            if (after < gaps.Count && gaps[after].From == to)
            {
                to = gaps[after].To;
                gaps.RemoveAt(after);
            }
            if (after > 0 && gaps[after - 1].To == from) gaps[after - 1] = (gaps[after - 1].From, to);
            else gaps.Insert(after, (from, to));
        }
    }
}
