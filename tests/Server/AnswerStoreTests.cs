using System.Security.Cryptography;
using System.Text;
using Quillfern.Protocol.Http;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tests;

public sealed class AnswerStoreTests
{
    /// <summary>The answer to a log-in contains a token. Even somebody who has the database file can't read it without the request.</summary>
    [Fact]
    public void A_stored_answer_can_only_be_decrypted_with_its_request()
    {
        using var database = new Database(":memory:");
        var answers = new AnswerStore(database);
        var (session, request) = (new byte[] { 1 }, Checksum.Seal("""{"cmdId":1,"providerToken":"the secret"}"""));
        answers.Save(session, 1, request, "token 4711");
        Assert.Equal("token 4711", answers.Find(session, 1, request, out _));
        // This request has the stored checksum at its end, but not the right secret.
        Assert.ThrowsAny<CryptographicException>(() => answers.Find(session, 1, request.Replace("the secret", "a guess"), out _));
        Assert.DoesNotContain(
            "4711", database.Query($"SELECT reply FROM answer", static row => Encoding.Latin1.GetString(row.GetFieldValue<byte[]>(0))).Single());
    }

    /// <summary>Answers don't expire by the clock: a client whose answer was lost asks again as long as its session lasts.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Answers_are_kept_until_their_session_is_over(bool isPushedOut)
    {
        using var database = new Database(":memory:");
        var (answers, accounts) = (new AnswerStore(database), new AccountStore(database, new ServerClock(TimeProvider.System)));
        var player = accounts.Create("somebody's own secret", "English");
        var (device, session) = (new byte[] { 1 }, Secret.DigestOf(accounts.Open(player)));
        string[] requests = [.. Enumerable.Range(1, 2).Select(static number => Checksum.Seal($$"""{"cmdId":{{number}}}"""))];
        answers.Save(device, 1, requests[0], "logged in", session);
        answers.Save(session, 2, requests[1], "paid");
        answers.Clean();
        Assert.Equal(("logged in", "paid"), (answers.Find(device, 1, requests[0], out _), answers.Find(session, 2, requests[1], out _)));

        if (isPushedOut) accounts.PushOut(player);
        else accounts.Open(player);
        Assert.Null(answers.Find(session, 2, requests[1], out _));
        answers.Clean();
        Assert.Null(answers.Find(device, 1, requests[0], out _));
    }
}
