using System.Text.Json;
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

    public static GameConfiguration Read(JsonElement from)
    {
        var (texts, game) = (from.Member("localization"), from.Member("gameConfig"));
        return new GameConfiguration
        {
            TextVersion = texts.Has("version") ? texts.Int("version") : null,
            TextAddress = texts.Has("url") ? texts.Text("url").Replace("\\", "") : null,
            DataPairs = from.Has("dataPairList") ? [.. from.Member("dataPairList").Flatten()] : null,
            BailoutEnabled = game.Bool("bailoutEnabled"),
            BailoutAmount = game.Long("bailoutAmount"),
        };
    }
}
