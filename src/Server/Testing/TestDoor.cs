using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;

namespace Quillfern.Server.Testing;

/// <summary>Accepts the orders of tests, but only from this machine and with the right key.</summary>
public sealed class TestDoor(Switches switches) : IAsyncDisposable
{
    private const string KEY_HEADER = "X-Test-Key";

    private readonly string m_Key = Secret.Create();
    private WebApplication? m_Web;

    /// <summary>Returns the address and the key, with a space between them.</summary>
    public async Task<string> Start()
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(options => options.Listen(IPAddress.Loopback, 0));
        m_Web = builder.Build();
        m_Web.Run(Answer);
        await m_Web.StartAsync();
        return $"{m_Web.Urls.Single()}/ {m_Key}";
    }

    public async ValueTask DisposeAsync()
    {
        if (m_Web is not null) await m_Web.DisposeAsync();
    }

    private async Task Answer(HttpContext context)
    {
        var key = Encoding.UTF8.GetBytes($"{context.Request.Headers[KEY_HEADER]}");
        if (!CryptographicOperations.FixedTimeEquals(key, Encoding.UTF8.GetBytes(m_Key)))
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }
        try
        {
            using var body = new StreamReader(context.Request.Body);
            var answer = await switches.Turn(JsonText.Parse(await body.ReadToEndAsync()));
            await context.Response.WriteAsync(JsonText.Print(answer));
        }
        catch (Exception fault) when (fault is FormatException or JsonException or ArgumentException or InvalidOperationException)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            await context.Response.WriteAsync(fault.Message);
        }
    }
}
