using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;

namespace Quillfern.Server.Missions;

/// <summary>
/// A feature's one-time gift to each player who has reached <see cref="LEVEL"/>: a mission that is in no list and is complete from the
/// start.
/// </summary>
internal sealed class GiftMission(Services services, int id, string type, IReadOnlyList<Prize> gift)
{
    internal const int LEVEL = 3;

    public string Title { get; init; } = "";
    public string Description { get; init; } = "";

    /// <summary>Seconds after the creation of an account in which the player can claim the gift. Null if it never expires.</summary>
    public long? SecondsToClaim { get; init; }

    /// <summary>
    /// Returns the storage steps of a feature with such a gift. They move the claimed gifts from the feature's former table to a common
    /// table, which the first of these features creates.
    /// </summary>
    public static IReadOnlyList<string> StorageFor(int id, string formerTable) =>
    [
        $"CREATE TABLE {formerTable} (account INTEGER PRIMARY KEY REFERENCES account (id)) STRICT",
        """
        CREATE TABLE IF NOT EXISTS gift (
            account INTEGER NOT NULL REFERENCES account (id), mission INTEGER NOT NULL, PRIMARY KEY (account, mission)) STRICT, WITHOUT ROWID
        """,
        $"INSERT INTO gift (account, mission) SELECT account, {id} FROM {formerTable}",
        $"DROP TABLE {formerTable}",
    ];

    /// <summary>Lets players claim the gift by the same command as all missions.</summary>
    public void Begin() => services.Get<MissionsFeature>()?.Singles[id] = Claim;

    public Mission Of(Account player) => new()
    {
        MissionId = id,
        MissionType = type,
        Title = Title,
        Description = Description,
        Level = LEVEL,
        Progress = 1,
        IsClaimed = IsTaken(player.Id),
        StartTime = SecondsToClaim is null ? 0 : player.CreatedAt,
        EndTime = EndFor(player) ?? 0,
        Rewards = gift,
    };

    private MissionClaimed Claim(int player)
    {
        if (IsTaken(player)) return Refuse(MissionClaimed.ALREADY_CLAIMED);
        if (services.Accounts.Find(player) is not { } account || services.Clock.Seconds >= EndFor(account)) return Refuse(MissionClaimed.NOT_FOUND);
        if (account.Level < LEVEL) return Refuse(MissionClaimed.LEVEL_TOO_LOW);
        services.Database.Execute($"INSERT INTO gift (account, mission) VALUES ({player}, {id})");
        services.Purse.Give(player, gift);
        return new() { MissionId = id, Success = true, Rewards = gift };
    }

    private long? EndFor(Account player) => player.CreatedAt + SecondsToClaim;

    private bool IsTaken(int player) => services.Database.Number($"SELECT COUNT(*) FROM gift WHERE account = {player} AND mission = {id}") > 0;

    private MissionClaimed Refuse(string why) => new() { MissionId = id, Message = why };
}
