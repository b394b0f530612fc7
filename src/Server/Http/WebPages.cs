using System.Net;
using Quillfern.Server.Core;

namespace Quillfern.Server.Http;

/// <param name="Fields">The fields of the address, and of the form if there is one.</param>
/// <param name="Body">The posted text if it isn't a form, otherwise empty.</param>
public sealed record PageCall(bool IsPost, IReadOnlyDictionary<string, string> Fields, string Body)
{
    public string this[string field] => Fields.GetValueOrDefault(field, "");

    public PageWords Words => PageWords.In(this["lang"]);
}

public sealed record PageAnswer(string Text, string Type = "text/html", int Status = StatusCodes.Status200OK);

/// <summary>A page for browsers, which is created for each request.</summary>
public interface IPage
{
    string Path { get; }

    /// <summary>
    /// Creates the page. This isn't called on the game loop, so it has to use <paramref name="loop"/> to read or change anything of the
    /// game.
    /// </summary>
    Task<PageAnswer> Answer(GameLoop loop, PageCall call);
}

/// <summary>Serves pages at <see cref="WebFront.Pages"/>.</summary>
public sealed class WebPages(GameLoop loop, IReadOnlyList<IPage> all, ICommandFilter? filter, ILogger log)
{
    public async Task<bool> Answer(HttpContext context)
    {
        var request = context.Request;
        if (all.FirstOrDefault(page => page.Path == request.Path) is not { } page) return false;
        if (!IsFromHere(request))
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return true;
        }
        if (await Read(context) is not { } call) return true;
        var type = "";
        var (text, status) = await (filter?.Pass(page.Path[1..], 0, 0, Make) ?? Make());
        context.Response.StatusCode = status;
        if (status != StatusCodes.Status200OK) return true;
        context.Response.ContentType = $"{type}; charset=utf-8";
        context.Response.Headers.CacheControl = "no-store";
        await context.Response.WriteAsync(text, context.RequestAborted);
        return true;

        async Task<Reply> Make()
        {
            var answer = await page.Answer(loop, call);
            type = answer.Type;
            return new(answer.Text, answer.Status);
        }
    }

    /// <summary>
    /// Whether a request may be answered. Other sites can link to the pages, but they must not post anything here through the player's
    /// browser, nor reach this server by a host name of their own.
    /// </summary>
    private static bool IsFromHere(HttpRequest request) =>
        IPAddress.TryParse(request.Host.Host, out var address) && IPAddress.IsLoopback(address)
        && (request.Headers.Origin.Count == 0 || request.Headers.Origin == $"{request.Scheme}://{request.Host}");

    /// <summary>Reads the fields and the body of a request. Null if its form can't be read.</summary>
    private async Task<PageCall?> Read(HttpContext context)
    {
        var request = context.Request;
        var fields = request.Query.ToDictionary(static field => field.Key, static field => $"{field.Value}");
        var body = "";
        if (request.HasFormContentType)
        {
            if (await Forms.Read(context, log) is not { } form) return null;
            foreach (var (name, value) in form) fields[name] = $"{value}";
        }
        else if (request.Method == HttpMethods.Post) body = await new StreamReader(request.Body).ReadToEndAsync(context.RequestAborted);
        return new(request.Method == HttpMethods.Post, fields, body);
    }
}
