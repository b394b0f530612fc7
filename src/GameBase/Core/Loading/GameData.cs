using System.Text.Json;
using Quillfern.Protocol.Accounts;

namespace Quillfern.GameBase.Core.Loading;

/// <summary>
/// The server's answer to the first request after the log-in. Missing parts have default values, so that loading goes on without them.
/// </summary>
public sealed record GameData(GameDataResult Told)
{
    /// <summary>The whole answer, from which features read their parts.</summary>
    public JsonElement All => Told.All;
}
