using System.Security.Cryptography;
using System.Text;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Http;

/// <summary>
/// Stores answers, since clients repeat a request if its answer never arrived. The answer to a log-in contains a token, so each answer is
/// encrypted. The key is made from the request, which contains a secret of the player and isn't stored.
/// </summary>
public sealed class AnswerStore(Database database)
{
    private const int KEPT = 200;
    private const int NONCE_BYTES = 12;
    private const int TAG_BYTES = 16;
    private const int START = NONCE_BYTES + TAG_BYTES;

    // This key exists only in memory. After a restart, answers that were stored with its help can't be found any more.
    private readonly byte[] m_BlindingKey = RandomNumberGenerator.GetBytes(32);

    /// <summary>
    /// Returns a code that stands for a request with a password. Even somebody who tries out passwords learns nothing from the code.
    /// </summary>
    public string Blind(string request) => Convert.ToHexString(HMACSHA256.HashData(m_BlindingKey, Encoding.UTF8.GetBytes(request)));

    /// <summary>
    /// Returns the first answer to this request, null for none. <paramref name="isUsed"/> is true if another request had this number.
    /// </summary>
    public string? Find(byte[] session, long command, string request, out bool isUsed)
    {
        var found = database.Query($"SELECT checksum, reply FROM answer WHERE session = {session} AND command = {command}",
            row => (Checksum: row.GetString(0), Reply: row.GetFieldValue<byte[]>(1)));
        isUsed = found.Count > 0 && found[0].Checksum != ChecksumOf(request);
        return found.Count == 0 || isUsed ? null : Open(found[0].Reply, request);
    }

    /// <param name="opened">
    /// The session that begins with this answer, null for none. The answer is kept for as long as that session, since the client may not
    /// have got it.
    /// </param>
    public void Save(byte[] session, long command, string request, string reply, byte[]? opened = null)
    {
        database.Execute($"""
            INSERT OR REPLACE INTO answer (session, command, checksum, reply, opened)
            VALUES ({session}, {command}, {ChecksumOf(request)}, {Seal(reply, request)}, {opened})
            """);
        database.Execute($"DELETE FROM answer WHERE session = {session} AND command <= {command - KEPT}");
    }

    /// <summary>
    /// Deletes the answers of sessions that are over. The age of an answer doesn't show whether its session is over, since sessions have no
    /// time limit.
    /// </summary>
    public void Clean() => database.Execute($"""
        DELETE FROM answer WHERE NOT EXISTS (SELECT 1 FROM account WHERE token = answer.session OR token = answer.opened)
        """);

    // The checksum is at the end of the request, before a quotation mark and a brace. For a request with a password, this returns a part of
    // the code that stands for it.
    private static string ChecksumOf(string request) => request[^34..^2];

    // The result consists of nonce, tag and text.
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
