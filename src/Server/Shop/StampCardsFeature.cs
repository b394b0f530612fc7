using System.Text.Json.Nodes;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Core;
using Quillfern.Server.Missions;

namespace Quillfern.Server.Shop;

/// <summary>
/// Sends stamp cards as achievements, and lets players claim them. Starts after all other features with achievements, whose list it adds the
/// card to.
/// </summary>
public sealed class StampCardsFeature(Services services) : Feature
{
    private readonly StampCards m_Cards = new(services);

    public override string Name => "stampCards";

    public override void Begin()
    {
        if (services.Get<ShopFeature>() is not null) services.Get<MissionsFeature>()?.Chests[StampCards.ACHIEVEMENT] = m_Cards.Claim;
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        if (services.Get<ShopFeature>() is null) return;
        if (gameData[AchievementData.LIST] is not JsonArray achievements) gameData[AchievementData.LIST] = achievements = [];
        achievements.Add(m_Cards.Of(player.Id).ToJson());
    }
}
