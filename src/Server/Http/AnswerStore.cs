using System.Security.Cryptography;
using System.Text;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Http;

/// <summary>
/// The answers that a client may ask for again because it never got them. A log-in's answer holds a token, so each is encrypted with
/// a key made from the request, which holds a secret of the player and is not stored.
/// </summary>
public sealed class AnswerStore(Database database)
{
    private const int KEPT = 200;
    private const int NONCE_BYTES = 12;
    private const int TAG_BYTES = 16;
    private const int START = NONCE_BYTES + TAG_BYTES;

    // Lost with the process, and with it the answers that are known by it.
    private readonly byte[] m_Blinding = RandomNumberGenerator.GetBytes(32);

    /// <summary>Stands for a request of which what is stored must give nothing away, not even to somebody who guesses.</summary>
    public string Blind(string request) => Convert.ToHexString(HMACSHA256.HashData(m_Blinding, Encoding.UTF8.GetBytes(request)));

    /// <summary>The first answer to this very request. <paramref name="isUsed"/> tells that another request had this number.</summary>
    public string? Find(byte[] session, long command, string request, out bool isUsed)
    {
        var found = database.Query($"SELECT checksum, reply FROM answer WHERE session = {session} AND command = {command}",
            row => (Checksum: row.GetString(0), Reply: row.GetFieldValue<byte[]>(1)));
        isUsed = found.Count > 0 && found[0].Checksum != ChecksumOf(request);
        return found.Count == 0 || isUsed ? null : Open(found[0].Reply, request);
    }

    /// <param name="opened">The session that begins with this answer: as long as that lasts, the client may not know of it.</param>
    public void Save(byte[] session, long command, string request, string reply, byte[]? opened = null)
    {
        database.Execute($"""
            INSERT OR REPLACE INTO answer (session, command, checksum, reply, opened)
            VALUES ({session}, {command}, {ChecksumOf(request)}, {Seal(reply, request)}, {opened})
            """);
        database.Execute($"DELETE FROM answer WHERE session = {session} AND command <= {command - KEPT}");
    }

    /// <summary>Forgets the sessions that are over. No clock tells that.</summary>
    public void Clean() => database.Execute($"""
        DELETE FROM answer WHERE NOT EXISTS (SELECT 1 FROM account WHERE token = answer.session OR token = answer.opened)
        """);

    // It stands at the end, before a quotation mark and a brace.
    private static string ChecksumOf(string request) => request[^34..^2];

    // Nonce, tag, text.
    private static byte[] Seal(string reply, string request)
    {
        var text = Encoding.UTF8.GetBytes(reply);
        var bytes = new byte[START + text.Length];
        RandomNumberGenerator.Fill(bytes.AsSpan(0, NONCE_BYTES));
        using var cipher = new AesGcm(KeyOf(request), TAG_BYTES);
        cipher.Encrypt(bytes.AsSpan(0, NONCE_BYTES), text, bytes.AsSpan(START), bytes.AsSpan(NONCE_BYTES, TAG_BYTES));
        return bytes;
    }

    private static string Open(byte[] bytes, string request)
    {
        var text = new byte[bytes.Length - START];
        using var cipher = new AesGcm(KeyOf(request), TAG_BYTES);
        cipher.Decrypt(bytes.AsSpan(0, NONCE_BYTES), bytes.AsSpan(START), bytes.AsSpan(NONCE_BYTES, TAG_BYTES), text);
        return Encoding.UTF8.GetString(text);
    }

    private static byte[] KeyOf(string request) => SHA256.HashData(Encoding.UTF8.GetBytes(request));
}
