using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Wheels;

/// <summary>Newcomers who find their way to the wheel get a token, once.</summary>
internal sealed class WheelGift(Services services)
{
    public const int MISSION = 9002;

    public const string STORAGE = "CREATE TABLE wheel_gift (account INTEGER PRIMARY KEY REFERENCES account (id)) STRICT";

    private const int LEVEL = 3;
    private const long STAYS_SECONDS = 30 * 24 * 60 * 60;

    private static readonly IReadOnlyList<Prize> m_Token = [Prize.Item(ItemIds.SPIN_TOKEN)];

    public Mission Of(Account player) => new()
    {
        MissionId = MISSION,
        MissionType = "wheel",
        Level = LEVEL,
        Progress = 1,
        IsClaimed = IsTaken(player.Id),
        StartTime = player.CreatedAt,
        EndTime = player.CreatedAt + STAYS_SECONDS,
        Rewards = m_Token,
    };

    public MissionClaimed Claim(int player)
    {
        if (IsTaken(player)) return Refuse(MissionClaimed.ALREADY_CLAIMED);
        if (services.Accounts.Find(player) is not { } account || services.Clock.Seconds >= account.CreatedAt + STAYS_SECONDS) return Refuse(MissionClaimed.NOT_FOUND);
        if (account.Level < LEVEL) return Refuse(MissionClaimed.LEVEL_TOO_LOW);
        services.Database.Execute($"INSERT INTO wheel_gift (account) VALUES ({player})");
        services.Purse.Give(player, m_Token);
        return new() { MissionId = MISSION, Success = true, Rewards = m_Token };
    }

    private bool IsTaken(int player) => services.Database.Number($"SELECT COUNT(*) FROM wheel_gift WHERE account = {player}") > 0;

    private static MissionClaimed Refuse(string why) => new() { MissionId = MISSION, Message = why };
}
