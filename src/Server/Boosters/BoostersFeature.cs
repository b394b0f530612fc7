using System.Text.Json.Nodes;
using Quillfern.Protocol.Boosters;
using Quillfern.Protocol.Items;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;

namespace Quillfern.Server.Boosters;

/// <summary>
/// Boosters double a player's experience, club points or league points for half an hour. If a booster of the same kind is still running, a
/// new one adds half an hour.
/// </summary>
public sealed class BoostersFeature(Services services) : Feature
{
    private const int FACTOR = 2;
    private const long SECONDS = 30 * 60;

    /// <summary>
    /// The kinds of boosters. Each is named by the tag of its items, and has a record of its own in which clients receive its factor and
    /// end.
    /// </summary>
    private static readonly (string Kind, Func<BoosterMultiplier> Told)[] m_Kinds =
    [
        (ItemTags.XP_BOOSTER, static () => new XpMultiplier()),
        (ItemTags.COMMUNITY_BOOSTER, static () => new CommunityMultiplier()),
        (ItemTags.LEAGUE_BOOSTER, static () => new LeagueMultiplier()),
    ];

    public override string Name => "boosters";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE xp_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT",
        "CREATE TABLE club_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT",
        "CREATE TABLE league_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT",
        // The following steps move all kinds of boosters to one table.
        """
        CREATE TABLE booster (
            account INTEGER NOT NULL REFERENCES account (id), kind TEXT NOT NULL, ends_at INTEGER NOT NULL, PRIMARY KEY (account, kind)) STRICT, WITHOUT ROWID
        """,
        $"INSERT INTO booster SELECT account, '{ItemTags.XP_BOOSTER}', ends_at FROM xp_booster",
        $"INSERT INTO booster SELECT account, '{ItemTags.COMMUNITY_BOOSTER}', ends_at FROM club_booster",
        $"INSERT INTO booster SELECT account, '{ItemTags.LEAGUE_BOOSTER}', ends_at FROM league_booster",
        "DROP TABLE xp_booster",
        "DROP TABLE club_booster",
        "DROP TABLE league_booster",
        "ALTER TABLE booster ADD COLUMN used_at INTEGER NOT NULL DEFAULT 0",
    ];

    /// <summary>
    /// By kind of booster, functions that say whether a player can use such a booster now. If not, the player keeps the booster. Kinds that
    /// everybody can use have no entry.
    /// </summary>
    public Dictionary<string, Func<int, bool>> IsFor { get; } = [];

    /// <summary>Whether the player can use a booster of this kind now.</summary>
    public bool CanUse(int player, string kind) => IsFor.GetValueOrDefault(kind)?.Invoke(player) != false;

    /// <summary>Returns by how much the player's points for their club are multiplied.</summary>
    public int ClubFactorOf(int player) => FactorOf(player, ItemTags.COMMUNITY_BOOSTER);

    /// <summary>Returns by how much the player's league points are multiplied.</summary>
    public int LeagueFactorOf(int player) => FactorOf(player, ItemTags.LEAGUE_BOOSTER);

    public override void Begin()
    {
        foreach (var (kind, multiplier) in m_Kinds) services.Get<ItemsFeature>()?.Uses.Add(kind, (call, _) => Use(call, kind, multiplier()));
        IsFor[ItemTags.XP_BOOSTER] = player => services.Accounts.Get(player).Level < Levels.All.Count;
        services.Purse.ExperienceFactor = player => FactorOf(player, ItemTags.XP_BOOSTER);
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        foreach (var (kind, multiplier) in m_Kinds)
            if (EndOf(player.Id, kind) is not 0 and var end) Until(end, multiplier()).AddTo(gameData);
    }

    private static BoosterMultiplier Until(long end, BoosterMultiplier multiplier)
    {
        (multiplier.Multiplier, multiplier.EndTime) = (FACTOR, end);
        return multiplier;
    }

    private bool Use(CommandCall call, string kind, BoosterMultiplier multiplier)
    {
        if (!CanUse(call.PlayerId, kind)) return false;
        var end = Math.Max(services.Clock.Seconds, EndOf(call.PlayerId, kind)) + SECONDS;
        services.Database.Execute(
            $"INSERT OR REPLACE INTO booster (account, kind, ends_at, used_at) VALUES ({call.PlayerId}, {kind}, {end}, {services.Clock.Seconds})");
        call.Others.Add(Result.Of(Until(end, multiplier)));
        return true;
    }

    private int FactorOf(int player, string kind) => EndOf(player, kind) > services.Clock.Seconds ? FACTOR : 1;

    private long EndOf(int player, string kind)
    {
        // If the server's clock has been set back since the booster was used, the booster begins again now, with its full time.
        var now = services.Clock.Seconds;
        services.Database.Execute($"""
            UPDATE booster SET ends_at = ends_at - used_at + {now}, used_at = {now} WHERE account = {player} AND kind = {kind} AND used_at > {now}
            """);
        return services.Database.Number($"SELECT ends_at FROM booster WHERE account = {player} AND kind = {kind}");
    }
}
