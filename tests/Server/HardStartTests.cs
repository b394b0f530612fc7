using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

/// <summary>Tests that players can log in even if the server has started under difficult conditions.</summary>
public sealed class HardStartTests
{
    [Theory]
    [InlineData(200, 565)]
    [InlineData(-4000, -3635)]
    public async Task Players_can_log_in_even_if_a_wrong_clock_has_dated_the_certificate(int beginsIn, int endsIn)
    {
        var server = new ServerFixture();
        using (var key = ECDsa.Create(ECCurve.NamedCurves.nistP256))
        {
            var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
            var names = new SubjectAlternativeNameBuilder();
            names.AddIpAddress(IPAddress.Parse(server.Address));
            request.CertificateExtensions.Add(names.Build());
            using var old = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(beginsIn), DateTimeOffset.Now.AddDays(endsIn));
            File.WriteAllText(Path.Combine(server.Folder, "server-key.pem"), key.ExportPkcs8PrivateKeyPem());
            File.WriteAllText(server.CertificateFile, old.ExportCertificatePem());
        }
        await server.InitializeAsync();
        using (var player = await server.NewGuest()) Assert.Equal(50_000, (await player.Ask("heartbeat/heartbeat")).Member("bank").Long("chips"));
        await server.DisposeAsync();
    }
}
