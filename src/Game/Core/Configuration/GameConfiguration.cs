using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Configuration;

/// <summary>
/// The server's answer to the first question: where the texts lie, its switches, and the game's own flags. What is missing is null and
/// leaves the earlier value in force.
/// </summary>
public sealed record GameConfiguration
{
    public int? TextVersion { get; init; }
    public string? TextAddress { get; init; }
    public IReadOnlyList<KeyValuePair<string, string>>? DataPairs { get; init; }
    public bool BailoutEnabled { get; init; }
    public long BailoutAmount { get; init; }

    public static GameConfiguration Read(JsonObject from)
    {
        var texts = from.Object("localization");
        var game = from.Object("gameConfig") ?? [];
        return new GameConfiguration
        {
            TextVersion = texts?["version"] is null ? null : texts.Int("version"),
            TextAddress = texts?["url"] is null ? null : texts.Text("url").Replace("\\", ""),
            DataPairs = from.Object("dataPairList")?.Flatten().ToArray(),
            BailoutEnabled = game.Bool("bailoutEnabled"),
            BailoutAmount = game.Long("bailoutAmount"),
        };
    }
}
