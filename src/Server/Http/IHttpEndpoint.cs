using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Server.Http;

/// <summary>Answers requests over HTTPS that aren't commands of the game.</summary>
public interface IHttpEndpoint
{
    /// <summary>The beginning of all paths for which this endpoint is responsible.</summary>
    string Path { get; }

    /// <summary>Answers a request. Called on the game loop.</summary>
    /// <param name="question">The part of the path after <see cref="Path"/>.</param>
    /// <returns>The answer, or null to stay silent until the client gives up.</returns>
    JsonObject? Answer(string question, JsonElement request);
}
