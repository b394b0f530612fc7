using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Quillfern.Protocol.Hosting;
using Quillfern.Server.Core;

namespace Quillfern.Server.Http;

/// <summary>Receives commands over HTTPS, and serves files and web pages.</summary>
public sealed class WebFront(
    ServerClock clock, CommandRunner commands, PlainFiles files, WebPages pages, HttpEndpoints endpoints, ICommandFilter? filter, ILogger log)
    : IAsyncDisposable
{
    private const long MOST_BYTES = 1024 * 1024;
    private const string COMMANDS = ServerPaths.API + ServerPaths.VERSION;

    private WebApplication? m_Web;

    /// <summary>
    /// The address of the web pages, empty until the server listens. It uses plain HTTP, since browsers would warn of the server's own
    /// certificate.
    /// </summary>
    public string Pages { get; private set; } = "";

    public async Task Start(IPEndPoint place, X509Certificate2 certificate, ILoggerProvider logs)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Logging.AddProvider(logs).SetMinimumLevel(LogLevel.Warning);
        builder.Services.AddResponseCompression(options => options.EnableForHttps = true);
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().ConfigureKestrel(options =>
        {
            options.AddServerHeader = false;
            options.Limits.MaxRequestBodySize = MOST_BYTES;
            options.Listen(place, listen => listen.UseHttps(certificate));
            options.Listen(place.Address, IsFree(place.Address, ServerPorts.PAGES) ? ServerPorts.PAGES : 0);
        });
        m_Web = builder.Build();
        m_Web.UseResponseCompression();
        m_Web.Run(Answer);
        await m_Web.StartAsync();
        Pages = m_Web.Urls.First(static url => url.StartsWith("http:")) + "/";
    }

    private static bool IsFree(IPAddress address, int port)
    {
        try
        {
            using var trial = new TcpListener(address, port);
            trial.Start();
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Stops immediately, without finishing open requests.</summary>
    public async ValueTask DisposeAsync()
    {
        if (m_Web is null) return;
        await m_Web.StopAsync(new CancellationToken(true));
        await m_Web.DisposeAsync();
    }

    private async Task Answer(HttpContext context)
    {
        var path = context.Request.Path.Value ?? "";
        if (context.Request.IsHttps ? context.Request.Method == HttpMethods.Get && await files.Answer(context) : await pages.Answer(context)) return;
        var isPost = context.Request.IsHttps && context.Request.Method == HttpMethods.Post;
        var endpoint = isPost ? endpoints.Find(path) : null;
        if (endpoint is null && !(isPost && path.StartsWith(COMMANDS) && path.EndsWith(ServerPaths.ENDING)))
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        try
        {
            await (endpoint is null ? AnswerCommand(context, path[COMMANDS.Length..^ServerPaths.ENDING.Length]) : AnswerAtEndpoint(context, endpoint, path));
        }
        catch (OperationCanceledException)
        {
            // The server is ending, or the client has given up. After a broken connection, the client repeats its request when a server runs
            // again. After an error it wouldn't.
            context.Abort();
        }
    }

    private async Task AnswerAtEndpoint(HttpContext context, IHttpEndpoint endpoint, string path)
    {
        var request = await ReadRequest(context);
        if (request is null) return;
        async Task<Reply> Answer() => await endpoints.Answer(endpoint, path, request) ?? await Silence(context);
        var (answer, status) = await (filter?.Pass(path[1..], 0, 0, Answer) ?? Answer());
        context.Response.StatusCode = status;
        if (status != StatusCodes.Status200OK) return;
        context.Response.ContentType = "application/json; charset=utf-8";
        await context.Response.WriteAsync(answer, context.RequestAborted);
    }

    /// <summary>Waits until the client gives up.</summary>
    private static async Task<Reply> Silence(HttpContext context)
    {
        await Task.Delay(Timeout.Infinite, context.RequestAborted);
        return default;
    }

    private async Task AnswerCommand(HttpContext context, string command)
    {
        var request = await ReadRequest(context);
        if (request is null) return;
        _ = long.TryParse(context.Request.Query["cmdId"], out var number);
        _ = int.TryParse(context.Request.Query["uid"], out var player);
        async Task<Reply> Answer() => new(await commands.Answer(command, request, number));
        var (results, status) = await (filter?.Pass(command, number, player, Answer) ?? Answer());
        context.Response.StatusCode = status;
        // Clients read any body as an answer, whatever the status. So an error has no body.
        if (status != StatusCodes.Status200OK) return;
        context.Response.ContentType = "application/json; charset=utf-8";
        await context.Response.WriteAsync($$$"""{"data":{"time":"{{{clock.Milliseconds}}}","responseList":{{{results}}}}}""", context.RequestAborted);
    }

    private async Task<string?> ReadRequest(HttpContext context) => (await Forms.Read(context, log))?["data"].ToString();
}
