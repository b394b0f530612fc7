using System.Security.Cryptography;
using System.Text;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tests;

public sealed class AnswerStoreTests
{
    /// <summary>Who has the file has everything but the request, and a log-in's answer holds a token.</summary>
    [Fact]
    public void Only_the_whole_request_opens_its_answer()
    {
        using var database = new Database(":memory:");
        var answers = new AnswerStore(database, new ServerClock());
        var (session, request) = (new byte[] { 1 }, Checksum.Seal("""{"cmdId":1,"providerToken":"the secret"}"""));
        answers.Keep(session, 1, request, "token 4711");
        Assert.Equal("token 4711", answers.Find(session, 1, request, out _));
        // The checksum at its end is stored.
        Assert.ThrowsAny<CryptographicException>(() => answers.Find(session, 1, request.Replace("the secret", "a guess"), out _));
        Assert.DoesNotContain("4711", database.Query($"SELECT reply FROM answer", static row => Encoding.Latin1.GetString(row.GetFieldValue<byte[]>(0))).Single());
    }
}
