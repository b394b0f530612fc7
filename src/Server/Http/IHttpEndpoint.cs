using System.Text.Json;
using System.Text.Json.Nodes;

namespace Quillfern.Server.Http;

/// <summary>Somebody beside the game's commands who answers over HTTPS.</summary>
public interface IHttpEndpoint
{
    /// <summary>With what the paths of the desk's questions begin.</summary>
    string Path { get; }

    /// <summary>Called on the game loop.</summary>
    /// <param name="question">The rest of the path.</param>
    /// <returns>Null when he says nothing at all, however long one waits.</returns>
    JsonObject? Answer(string question, JsonElement request);
}
