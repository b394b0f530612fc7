using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Http;

/// <summary>Files that clients can download. They are part of the program.</summary>
public sealed class PlainFiles
{
    public const string TEXTS = "/localisation.csv";

    private readonly Dictionary<string, (string Type, byte[] Bytes)> m_Files = new()
    {
        ["/check.txt"] = ("text/plain", "ok"u8.ToArray()),
        [TEXTS] = ("text/csv", Encoding.UTF8.GetBytes(OtherNames.AddTo(TextTables.Join(typeof(PlainFiles).Assembly)))),
    };

    /// <summary>A number that changes whenever the texts do.</summary>
    public int TextsVersion => 1 + (int)(BinaryPrimitives.ReadUInt32BigEndian(SHA256.HashData(m_Files[TEXTS].Bytes)) % int.MaxValue);

    public async Task<bool> Answer(HttpContext context)
    {
        if (!m_Files.TryGetValue(context.Request.Path.Value ?? "", out var file)) return false;
        context.Response.ContentType = $"{file.Type}; charset=utf-8";
        await context.Response.Body.WriteAsync(file.Bytes, context.RequestAborted);
        return true;
    }
}
