using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Configuration;

/// <summary>The first request of every client.</summary>
public sealed class GetConfig : HttpRequest<GameConfiguration>
{
    public override string Path => "config/get-config";
    public override Delivery Delivery { get; } = new() { RetriesAfterTimeOut = 3 };
}

/// <summary>
/// The configuration of the game: the address of the texts, the server's settings, and what features need before the log-in.
/// </summary>
public sealed class GameConfiguration : HttpResult
{
    /// <summary>The names of the members to which features add their settings.</summary>
    public const string PAIRS = "dataPairList", GAME = "gameConfig";

    public int TextVersion;
    public string TextAddress = "";

    /// <summary>The server's settings, as names and values. Null if the settings that the game knows are still valid.</summary>
    public IReadOnlyList<KeyValuePair<string, string>>? DataPairs;

    /// <summary>Further settings. Each feature reads its own part from them.</summary>
    public JsonElement Game;

    public override string Name => "GetConfig";

    protected override void Fields(JsonKeys keys)
    {
        keys.Inside("localization", texts =>
        {
            TextVersion = texts.Int("version", TextVersion);
            TextAddress = texts.Text("url", TextAddress);
        });
        DataPairs = keys.Pairs(PAIRS, DataPairs);
        keys.Inside(GAME, game => Game = game.All);
    }
}
