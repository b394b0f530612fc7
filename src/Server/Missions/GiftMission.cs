using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Missions;

/// <summary>A feature's gift to whoever comes to it with the level: a mission that stands in no list, done by coming, paid once.</summary>
internal sealed class GiftMission(Services services, int id, string type, IReadOnlyList<Prize> gift)
{
    private const int LEVEL = 3;

    public string Title { get; init; } = "";
    public string Description { get; init; } = "";

    /// <summary>So long after his first log-in a player can fetch it. Null for ever.</summary>
    public long? StaysSeconds { get; init; }

    /// <summary>What a feature with such a gift has to store. Each had a table of its own before; whichever comes first makes the common one.</summary>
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

    /// <summary>Lets players fetch the gift where they fetch all missions.</summary>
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
        StartTime = StaysSeconds is null ? 0 : player.CreatedAt,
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

    private long? EndFor(Account player) => player.CreatedAt + StaysSeconds;

    private bool IsTaken(int player) => services.Database.Number($"SELECT COUNT(*) FROM gift WHERE account = {player} AND mission = {id}") > 0;

    private MissionClaimed Refuse(string why) => new() { MissionId = id, Message = why };
}
