using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Http;

/// <summary>Files that clients can download. They are part of the program.</summary>
public sealed class PlainFiles
{
    public const string TEXTS = "/localisation.csv";

    /// <summary>A scratch card, and the cover over its signs.</summary>
    public const string SCRATCH_CARD = "/scratch/card.png", SCRATCH_COVER = "/scratch/cover.png";

    private readonly Dictionary<string, (string Type, byte[] Bytes)> m_Files = new()
    {
        [ServerPaths.CHECK] = ("text/plain; charset=utf-8", "ok"u8.ToArray()),
        [TEXTS] = ("text/csv; charset=utf-8", Encoding.UTF8.GetBytes(TextTables.Join(typeof(PlainFiles).Assembly))),
        [SCRATCH_CARD] = ("image/png", Read(SCRATCH_CARD)),
        [SCRATCH_COVER] = ("image/png", Read(SCRATCH_COVER)),
    };

    /// <summary>A number that changes whenever the texts do.</summary>
    public int TextsVersion => 1 + (int)(BinaryPrimitives.ReadUInt32BigEndian(SHA256.HashData(m_Files[TEXTS].Bytes)) % int.MaxValue);

    public async Task<bool> Answer(HttpContext context)
    {
        if (!m_Files.TryGetValue(context.Request.Path.Value ?? "", out var file)) return false;
        context.Response.ContentType = file.Type;
        await context.Response.Body.WriteAsync(file.Bytes, context.RequestAborted);
        return true;
    }

    private static byte[] Read(string name)
    {
        using var file = typeof(PlainFiles).Assembly.GetManifestResourceStream(name)!;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }
}
