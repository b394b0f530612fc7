using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Rescue;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Notices;

namespace Quillfern.Server.Rescue;

/// <summary>Tells each player once that the server's data was damaged, and whether anything was lost. If so, they get a gift.</summary>
public sealed class RescueFeature(Services services) : Feature
{
    /// <summary>Seconds until a player can get the next gift, so that nobody gains by damaging files.</summary>
    private const long BETWEEN_GIFTS = 30 * SecondsIn.DAY;

    private readonly HashSet<int> m_Told = [];

    public override string Name => "rescue";

    public override void AddGameData(Account player, JsonObject gameData)
    {
        if (services.Database.Rescued is not { } rescued || !m_Told.Add(player.Id)) return;
        gameData["rescued"] = new RescuedData { IsWhole = rescued.IsWhole, File = rescued.File }.ToJson();
        if (rescued.IsWhole || !services.Rations.TryTake(player.Id, "gift_after_fault", BETWEEN_GIFTS)) return;
        services.Get<NoticesFeature>()?.Send(player.Id, new()
        {
            Type = Notice.FREE_GIFT,
            Message = "GIFT_AFTER_FAULT_MESSAGE",
            User = new() { Title = "GIFT_AFTER_FAULT" },
            Request = new() { ItemId = ItemIds.GOLDEN_CARD_PACK, Reason = "stability_gift" },
        });
    }
}
