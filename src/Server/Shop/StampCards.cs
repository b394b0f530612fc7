using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.Shop;

/// <summary>The stamp card of each player. A purchase earns one stamp, and five stamps are worth a golden coin for scratch cards.</summary>
internal sealed class StampCards(Services services)
{
    public const string STORAGE = "CREATE TABLE stamp_card (account INTEGER PRIMARY KEY REFERENCES account (id), stamps INTEGER NOT NULL) STRICT";

    private const int FULL = 5;

    private static readonly Prize m_Reward = Prize.Item(ItemIds.GOLD_SCRATCH_COIN);

    public StampCardData Of(int player) =>
        new() { StampCount = FULL, StampsEarned = (int)services.Database.Number($"SELECT stamps FROM stamp_card WHERE account = {player}"), Reward = m_Reward };

    public void Stamp(int player) => services.Database.Execute(
        $"INSERT INTO stamp_card (account, stamps) VALUES ({player}, 1) ON CONFLICT (account) DO UPDATE SET stamps = stamps + 1");

    public StampCardClaimed Claim(int player)
    {
        if (services.Database.Execute($"UPDATE stamp_card SET stamps = stamps - {FULL} WHERE account = {player} AND stamps >= {FULL}") == 0)
            return new() { Card = Of(player) };
        services.Purse.Give(player, m_Reward);
        return new() { Reward = m_Reward, Card = Of(player) };
    }
}
