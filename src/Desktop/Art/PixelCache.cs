using System.IO.Compression;
using System.Security.Cryptography;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.Desktop.Art;

/// <summary>
/// Stores finished pixels on disk. The names from <see cref="NameOf"/> contain a digest of the drawing, so that a changed drawing is
/// rasterised again. Can be used on any thread.
/// </summary>
internal sealed class PixelCache(string path)
{
    /// <summary>
    /// Part of the names that <see cref="NameOf"/> returns. Must be raised whenever the program begins to make other pixels from the same
    /// drawing.
    /// </summary>
    private const int VERSION = 1;

    private const long MOST_BYTES = 256 << 20;

    private readonly SpareFolder m_Folder = new(path);

    /// <summary>
    /// How pixels are compressed. The opening picture is stored uncompressed, since unpacking it would take longer than reading it.
    /// </summary>
    public CompressionLevel Packing { get; init; } = CompressionLevel.Fastest;

    public static string NameOf(ReadOnlySpan<byte> drawing, int width, int height)
    {
        Span<byte> digest = stackalloc byte[SHA256.HashSizeInBytes];
        SHA256.HashData(drawing, digest);
        return $"{VERSION}-{Convert.ToHexStringLower(digest[..16])}-{width}x{height}";
    }

    public bool TryRead(string name, int bytes, out byte[] pixels)
    {
        pixels = [];
        var file = m_Folder.PathOf(name);
        if (!File.Exists(file)) return false;
        try
        {
            var read = new byte[bytes];
            using var packed = new DeflateStream(File.OpenRead(file), CompressionMode.Decompress);
            packed.ReadExactly(read);
            pixels = read;
            return true;
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"A cached picture can't be read and is drawn again: {fault.Message}");
            return false;
        }
    }

    public void Write(string name, byte[] pixels)
    {
        using var packed = new MemoryStream();
        using (var stream = new DeflateStream(packed, Packing, leaveOpen: true)) stream.Write(pixels);
        try
        {
            if (!m_Folder.TryWrite(name, packed.GetBuffer().AsSpan(0, (int)packed.Length))) m_Folder.Trim();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A picture can't be cached: {fault.Message}");
        }
    }

    /// <summary>Deletes the pixels that were used longest ago if the folder has grown too large or the disk is nearly full.</summary>
    public void Trim()
    {
        try
        {
            m_Folder.Trim(MOST_BYTES);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cached pictures can't be deleted: {fault.Message}");
        }
    }
}
