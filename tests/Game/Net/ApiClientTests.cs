using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Net;

public sealed class ApiClientTests
{
    /// <summary>A fault that got out here would leave its command in the queue for ever, and all others behind it.</summary>
    [Fact]
    public async Task An_answer_that_cannot_be_unpacked_is_a_failed_attempt()
    {
        using var server = new FileServer { Packing = "gzip", Files = { ["a"] = [.. "no gzip at all"u8] } };
        using var client = new ApiClient(new BaseConfig());
        var attempt = await client.Post(server.Address + "a", "", TimeSpan.FromSeconds(60), CancellationToken.None);
        Assert.Equal(AttemptState.Error, attempt.State);
    }
}
