using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Http;

/// <summary>Passes requests to the endpoint for their path. What the endpoint changes is stored before the answer is sent.</summary>
public sealed class HttpEndpoints(GameLoop loop, Database database, IReadOnlyList<IHttpEndpoint> all, ILogger log)
{
    public IHttpEndpoint? Find(string path) => all.FirstOrDefault(endpoint => path.StartsWith(endpoint.Path));

    /// <summary>Returns the answer, null if the client must get none at all.</summary>
    public async Task<Reply?> Answer(IHttpEndpoint endpoint, string path, string request)
    {
        try
        {
            var body = JsonText.Parse(request);
            var answer = await loop.Run(() => database.Atomically(() => endpoint.Answer(path[endpoint.Path.Length..], body)));
            return answer is null ? null : new Reply(JsonText.Print(answer));
        }
        catch (Exception fault) when (fault is JsonException or Refusal)
        {
            log.LogWarning("{Path} refused: {Why}", path, fault is Refusal ? fault.Message : "It can't be read.");
            return new Reply("", StatusCodes.Status400BadRequest);
        }
        catch (Exception fault) when (fault is not OperationCanceledException)
        {
            log.LogError(fault, "{Path} failed", path);
            return new Reply("", StatusCodes.Status500InternalServerError);
        }
    }
}
