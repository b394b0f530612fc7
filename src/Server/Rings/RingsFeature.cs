using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Rings;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Rings;

/// <summary>Rings are prizes of cups. Players can wear one of their rings, which everybody sees.</summary>
public sealed class RingsFeature(Services services) : Feature
{
    private static readonly IReadOnlyList<RingLevel> m_Gems =
    [
        Gem(RingTier.Default, 2),
        Gem(RingTier.Gold, 5),
        Gem(RingTier.Diamond, 10),
        Gem(RingTier.Ruby, 20),
        Gem(RingTier.Emerald, 50),
    ];

    private readonly ItemsFeature m_Items = services.Get<ItemsFeature>() ?? throw new InvalidOperationException("Rings need items.");

    public override string Name => "rings";

    public override IReadOnlyList<string> Storage => ["CREATE TABLE ring (account INTEGER PRIMARY KEY REFERENCES account (id), item INTEGER NOT NULL) STRICT"];

    public override void Begin() => m_Items.Uses[AppearanceTypes.RING] = Wear;

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) =>
        dataPairs[RingUpgradeConfig.KEY] = new RingUpgradeConfig { normalRings = m_Gems, eventRings = m_Gems }.ToJson().ToJsonString();

    public override void AddGameData(Account player, JsonObject gameData) => Show(player.Id, gameData);

    public override void Describe(int player, JsonObject profile)
    {
        Show(player, profile);
        if (Villager.Find(player) is { } villager)
            profile[OwnedItem.LIST] = new JsonArray(
            [
                .. VillagerRings.Of(villager, services.Clock.Seconds)
                    .Select(static own => new OwnedItem { ItemId = own.Ring, Amount = own.Won }.ToJson()),
            ]);
    }

    public override void Introduce(PokerPlayerData seated) => (seated.UserRingID, seated.UserRingCount) = WornBy(seated.UserID);

    /// <summary>Returns the ring that a player or villager wears, and how many of its kind they have. The ring is -1 if they wear none.</summary>
    public (int Ring, int Won) WornBy(int player)
    {
        if (Villager.Find(player) is { } villager) return VillagerRings.WornBy(villager, services.Clock.Seconds);
        var ring = (int)services.Database.Number($"SELECT item FROM ring WHERE account = {player}");
        var won = m_Items.AmountOf(player, ring);
        return won > 0 ? (ring, (int)Math.Min(won, int.MaxValue)) : (-1, 0);
    }

    private bool Wear(CommandCall call, ItemData ring)
    {
        services.Database.Execute($"INSERT OR REPLACE INTO ring (account, item) VALUES ({call.PlayerId}, {ring.ItemId})");
        var (worn, won) = WornBy(call.PlayerId);
        if (services.Get<SocialFeature>()?.Line is { } line)
            line.Send(line.Players, ItemCommands.ON_APPEARANCE_CHANGED, new AppearanceUpdateData { UserId = call.PlayerId, RingId = worn, RingAmount = won });
        return true;
    }

    /// <summary>Adds the player's ring to the game data or to a profile.</summary>
    private void Show(int player, JsonObject data) => new RingOfPlayer { Item = WornBy(player).Ring }.AddTo(data);

    private static RingLevel Gem(RingTier tier, int below) => new() { tier = $"{tier}", maxLevel = below };
}
