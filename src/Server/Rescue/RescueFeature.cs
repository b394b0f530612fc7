using System.Text.Json.Nodes;
using Quillfern.Protocol.Rescue;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Rescue;

/// <summary>Tells each player once that the server's data was damaged, and whether anything was lost.</summary>
public sealed class RescueFeature(Services services) : Feature
{
    private readonly HashSet<int> m_Told = [];

    public override string Name => "rescue";

    public override void AddGameData(Account player, JsonObject gameData)
    {
        if (services.Database.Rescued is not { } rescued || !m_Told.Add(player.Id)) return;
        gameData["rescued"] = new RescuedData { IsWhole = rescued.IsWhole, File = rescued.File }.ToJson();
    }
}
