using System.Net;
using System.Net.Sockets;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Net.Http;

namespace Quillfern.Game.Tests.Net;

public sealed class ApiClientTests
{
    /// <summary>If this threw an exception, the command would stay in the queue for ever, and no later command would be sent.</summary>
    [Fact]
    public async Task An_answer_that_cannot_be_unpacked_is_a_failed_attempt()
    {
        using var server = new FileServer { Packing = "gzip", Files = { ["a"] = [.. "no gzip at all"u8] } };
        using var client = new ApiClient(new BaseConfig(), TimeProvider.System);
        var attempt = await client.Post(server.Address + "a", "", TimeSpan.FromSeconds(60), CancellationToken.None);
        Assert.Equal(AttemptState.Error, attempt.State);
    }

    /// <summary>A proxy that is set for the whole system can't reach servers on this machine.</summary>
    [Fact]
    public async Task A_proxy_is_asked_for_everything_but_this_machine()
    {
        using var proxy = new TcpListener(IPAddress.Loopback, 0);
        proxy.Start();
        var usual = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy($"http://{proxy.LocalEndpoint}");
        try
        {
            using var server = new FileServer { Files = { ["a"] = [1] } };
            using var client = new ApiClient(new BaseConfig(), TimeProvider.System);
            var attempt = await client.Get(server.Address + "a", TimeSpan.FromSeconds(60), CancellationToken.None);
            Assert.Equal((AttemptState.Finished, 200), (attempt.State, attempt.Status));
            Assert.False(proxy.Pending());

            using var enough = new CancellationTokenSource();
            var outside = client.Get("http://quillfern.invalid/", TimeSpan.FromSeconds(60), enough.Token);
            using (await proxy.AcceptSocketAsync().WaitAsync(TimeSpan.FromSeconds(60))) enough.Cancel();
            await outside;
        }
        finally
        {
            HttpClient.DefaultProxy = usual;
        }
    }
}
