using System.Security.Cryptography;
using System.Text;

namespace Quillfern.Protocol.Http;

/// <summary>
/// A checksum in each request. It shows whether the request was damaged on its way, and whether it is a new command or repeats an earlier
/// one. It proves nothing about the sender.
/// </summary>
public static class Checksum
{
    private const string CONSTANT = "loopback";
    private const string MEMBER = ",\"checksum\":\"";

    /// <summary>Returns the checksum of a text. Spaces in the text are ignored.</summary>
    public static string Of(string text) =>
        Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text.Replace(" ", "") + CONSTANT)));

    /// <summary>Adds the checksum to a JSON object, as its last member.</summary>
    public static string Seal(string request) => $"{request[..^1]}{MEMBER}{Of(request)}\"}}";

    /// <summary>Whether the checksum at the end of a received request is right.</summary>
    public static bool Holds(string request)
    {
        var at = request.LastIndexOf(MEMBER, StringComparison.Ordinal);
        return at > 0 && request[(at + MEMBER.Length)..] == Of(request[..at] + "}") + "\"}";
    }
}
