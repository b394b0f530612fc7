using System.Security.Cryptography;
using System.Text;

namespace Quillfern.Server.Accounts;

/// <summary>Random texts that open an account. They are stored as digests; at 128 random bits and more, a plain digest gives nothing away.</summary>
public static class Secret
{
    private const int TOKEN_BYTES = 16;

    /// <summary>The fewest characters in which a player's own secret can hold 128 random bits.</summary>
    public const int LEAST_LENGTH = 16;

    public static string Create() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(TOKEN_BYTES));

    public static byte[] DigestOf(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}
