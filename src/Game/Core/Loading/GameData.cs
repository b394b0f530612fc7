using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>The large answer after the log-in. Whatever is missing has its default, so that no gap stops the loading.</summary>
public sealed record GameData(GameDataTold Told)
{
    /// <summary>Everything that the server has told, for features to take their parts.</summary>
    public JsonElement All => Told.All;

    /// <summary>What is told of the player himself, for features too.</summary>
    public JsonElement User { get; } = Told.All.Member("user");
}
