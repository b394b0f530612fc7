using System.Security.Cryptography;
using System.Text;

namespace Quillfern.Server.Core;

/// <summary>
/// Random texts that give access to an account. Only their digests are stored. With 128 or more random bits, nobody can find out a secret
/// from its digest.
/// </summary>
public static class Secret
{
    private const int TOKEN_BYTES = 16;

    /// <summary>The fewest characters that a client's secret must have, since a shorter one could be guessed.</summary>
    public const int LEAST_LENGTH = 16;

    public static string Create() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(TOKEN_BYTES));

    public static byte[] DigestOf(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}
