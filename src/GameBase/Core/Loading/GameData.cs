using System.Text.Json;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Core.Loading;

/// <summary>
/// The server's answer to the first request after the log-in. Missing parts have default values, so that loading goes on without them.
/// </summary>
public sealed record GameData(GameDataResult Told)
{
    /// <summary>The whole answer, from which features read their parts.</summary>
    public JsonElement All => Told.All;

    /// <summary>The part of the answer about the player. Features can read from this part, too.</summary>
    public JsonElement User { get; } = Told.All.Member(OwnPlayer.KEY);
}
