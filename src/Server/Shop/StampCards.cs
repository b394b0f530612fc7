using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.Shop;

/// <summary>The stamp card of each player. A purchase earns one stamp, and five stamps are worth a golden coin for scratch cards.</summary>
internal sealed class StampCards(Services services)
{
    public const string STORAGE = "CREATE TABLE stamp_card (account INTEGER PRIMARY KEY REFERENCES account (id), stamps INTEGER NOT NULL) STRICT";

    /// <summary>The number of the achievement. All cards have the same, since a player has only one at a time.</summary>
    public const int ACHIEVEMENT = 801;

    private const int FULL = 5;

    private static readonly Prize m_Reward = Prize.Item(ItemIds.GOLD_SCRATCH_COIN);

    public AchievementData Of(int player) => new()
    {
        AchievementId = ACHIEVEMENT,
        Type = StampCardData.TYPE,
        Image = "0",
        Progress = services.Database.Number($"SELECT stamps FROM stamp_card WHERE account = {player}"),
        Levels = [new() { Level = 1, Target = FULL, Rewards = [m_Reward] }],
    };

    public void Stamp(int player) => services.Database.Execute(
        $"INSERT INTO stamp_card (account, stamps) VALUES ({player}, 1) ON CONFLICT (account) DO UPDATE SET stamps = stamps + 1");

    /// <summary>Exchanges a full card for its reward. Returns null if the card isn't full.</summary>
    public AchievementClaimed? Claim(int player)
    {
        if (services.Database.Execute($"UPDATE stamp_card SET stamps = stamps - {FULL} WHERE account = {player} AND stamps >= {FULL}") == 0) return null;
        services.Purse.Give(player, m_Reward);
        return new() { ClaimedAchievementId = ACHIEVEMENT, Rewards = [m_Reward], NextAchievement = Of(player) };
    }
}
