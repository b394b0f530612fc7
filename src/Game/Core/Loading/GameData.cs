using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>The large answer after the log-in. Missing parts have default values, so that they don't stop the loading.</summary>
public sealed record GameData(GameDataResult Told)
{
    /// <summary>The whole answer, from which features read their parts.</summary>
    public JsonElement All => Told.All;

    /// <summary>The part about the player, from which features can read, too.</summary>
    public JsonElement User { get; } = Told.All.Member("user");
}
