using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Configuration;

/// <summary>The first question of every client.</summary>
public sealed class GetConfig : HttpRequest<GameConfiguration>
{
    public override string Path => "config/get-config";
    public override Delivery Delivery { get; } = new() { RetriesAfterTimeOut = 3 };
}

/// <summary>Where the texts lie, the server's switches, and what features need before the log-in.</summary>
public sealed class GameConfiguration : HttpResult
{
    public int TextVersion;
    public string TextAddress = "";

    /// <summary>Switches by name. Null leaves the earlier ones in force.</summary>
    public IReadOnlyList<KeyValuePair<string, string>>? DataPairs;

    /// <summary>The game's own flags, for features to take their parts.</summary>
    public JsonElement Game;

    public override string Name => "GetConfig";

    protected override void Fields(JsonKeys keys)
    {
        keys.Inside("localization", texts =>
        {
            TextVersion = texts.Int("version", TextVersion);
            TextAddress = texts.Text("url", TextAddress);
        });
        DataPairs = keys.Pairs("dataPairList", DataPairs);
        keys.Inside("gameConfig", game => Game = game.All);
    }
}
