using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Http;

/// <summary>The server's own certificate. The game trusts its public part, which is in a file next to the key.</summary>
public static class Certificate
{
    private const string KEY_FILE = "server-key.pem";
    private const string PUBLIC_FILE = "server-cert.pem";

    // The game checks the dates as usual, so the certificate is valid at any time. Otherwise, a wrong clock would lock the player out.
    private static readonly DateTimeOffset m_Begin = DateTimeOffset.UnixEpoch;
    private static readonly DateTimeOffset m_End = new(9999, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public static X509Certificate2 Load(string folder, IPAddress address)
    {
        var (key, open) = (Path.Combine(folder, KEY_FILE), Path.Combine(folder, PUBLIC_FILE));
        if (Read(key, open) is { } known && known.NotBefore <= m_Begin.LocalDateTime && known.NotAfter >= m_End.LocalDateTime
            && known.MatchesHostname($"{address}"))
            return known;
        Create(key, open, address);
        return Read(key, open) ?? throw new CryptographicException("The new certificate can't be read.");
    }

    private static X509Certificate2? Read(string key, string open)
    {
        if (!File.Exists(key) || !File.Exists(open)) return null;
        try
        {
            var found = X509Certificate2.CreateFromPemFile(open, key);
            // Windows can't serve with a key that was only read into memory.
            return OperatingSystem.IsWindows() ? X509CertificateLoader.LoadPkcs12(found.Export(X509ContentType.Pfx), null) : found;
        }
        catch (CryptographicException)
        {
            // The last start may have ended between writing the two files.
            return null;
        }
    }

    private static void Create(string keyFile, string openFile, IPAddress address)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        foreach (var own in new[] { IPAddress.Loopback, IPAddress.IPv6Loopback, address }.Distinct()) names.AddIpAddress(own);
        request.CertificateExtensions.Add(names.Build());
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(false, false, 0, true));
        request.CertificateExtensions.Add(new X509EnhancedKeyUsageExtension([new("1.3.6.1.5.5.7.3.1", "Server authentication")], false));
        using var made = request.CreateSelfSigned(m_Begin, m_End);
        DataFolder.WriteSecret(keyFile, key.ExportPkcs8PrivateKeyPem());
        File.WriteAllText(openFile, made.ExportCertificatePem());
    }
}
