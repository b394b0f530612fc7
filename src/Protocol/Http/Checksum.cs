using System.Security.Cryptography;
using System.Text;

namespace Quillfern.Protocol.Http;

/// <summary>
/// Shows whether a request was damaged on its way, and whether it is a new command or the repetition of an earlier one. It proves nothing
/// about the sender.
/// </summary>
public static class Checksum
{
    private const string CONSTANT = "loopback";
    private const string MEMBER = ",\"checksum\":\"";

    /// <summary>Returns the checksum of a text as it is sent. Spaces don't count.</summary>
    public static string Of(string text) =>
        Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text.Replace(" ", "") + CONSTANT)));

    /// <summary>Adds the checksum as the last member of a printed object.</summary>
    public static string Seal(string request) => $"{request[..^1]}{MEMBER}{Of(request)}\"}}";

    /// <summary>Whether a received request ends in its own checksum.</summary>
    public static bool Holds(string request)
    {
        var at = request.LastIndexOf(MEMBER, StringComparison.Ordinal);
        return at > 0 && request[(at + MEMBER.Length)..] == Of(request[..at] + "}") + "\"}";
    }
}
