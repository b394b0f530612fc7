using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Community;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Community;

/// <summary>A club without its members.</summary>
public sealed record Club(int Id, string Name, string Description, CommunityType Type, int MinLevel, long MinChips, int Location, CommunityBadge Badge);

/// <summary>A member of a club: a player or a villager.</summary>
/// <param name="Since">When the member joined the club, in server seconds.</param>
public sealed record Mate(int Player, int Club, RankType Rank, long Since);

/// <summary>Stores the clubs, their members and open applications, and the players who have left a club or were removed.</summary>
public sealed class ClubStore(Database database, ServerClock clock)
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE club (
            id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, name_key TEXT NOT NULL UNIQUE, description TEXT NOT NULL, type INTEGER NOT NULL,
            min_level INTEGER NOT NULL, min_chips INTEGER NOT NULL, location INTEGER NOT NULL,
            ground INTEGER NOT NULL, pattern INTEGER NOT NULL, pattern_colour INTEGER NOT NULL, sign INTEGER NOT NULL) STRICT
        """,
        """
        CREATE TABLE club_member (
            player INTEGER PRIMARY KEY, club INTEGER NOT NULL REFERENCES club (id), rank INTEGER NOT NULL, joined_at INTEGER NOT NULL) STRICT
        """,
        "CREATE INDEX club_member_club ON club_member (club)",
        "CREATE TABLE club_application (player INTEGER PRIMARY KEY, club INTEGER NOT NULL REFERENCES club (id)) STRICT",
        "CREATE INDEX club_application_club ON club_application (club)",
        "CREATE TABLE club_exit (player INTEGER NOT NULL, club INTEGER NOT NULL, left_at INTEGER NOT NULL, was_kicked INTEGER NOT NULL) STRICT",
        "CREATE INDEX club_exit_player ON club_exit (player)",
    ];

    public IReadOnlyList<Club> All => database.Query($"SELECT * FROM club ORDER BY id", Read);

    public Club? Find(int id) => database.Query($"SELECT * FROM club WHERE id = {id}", Read).SingleOrDefault();

    public bool IsTaken(string name) => database.Number($"SELECT 1 FROM club WHERE name_key = {KeyOf(name)}") > 0;

    /// <returns>The new club's number. Numbers are never used again.</returns>
    public int Found(Club club) => (int)database.Number($"""
        INSERT INTO club (name, name_key, description, type, min_level, min_chips, location, ground, pattern, pattern_colour, sign)
        VALUES ({club.Name}, {KeyOf(club.Name)}, {club.Description}, {(int)club.Type}, {club.MinLevel}, {club.MinChips}, {club.Location},
            {club.Badge.BackgroundColorId}, {club.Badge.PatternId}, {club.Badge.PatternColorId}, {club.Badge.TokenId}) RETURNING id
        """);

    /// <summary>Saves everything but the club's name, which can't be changed.</summary>
    public void Change(Club club) => database.Execute($"""
        UPDATE club SET description = {club.Description}, type = {(int)club.Type}, min_level = {club.MinLevel}, min_chips = {club.MinChips},
            location = {club.Location}, ground = {club.Badge.BackgroundColorId}, pattern = {club.Badge.PatternId},
            pattern_colour = {club.Badge.PatternColorId}, sign = {club.Badge.TokenId}
        WHERE id = {club.Id}
        """);

    public void End(int club)
    {
        database.Execute($"DELETE FROM club_member WHERE club = {club}");
        database.Execute($"DELETE FROM club WHERE id = {club}");
    }

    /// <summary>Returns the number of the player's club as it is sent to clients; -1 for none.</summary>
    public int NumberFor(int player) => MateOf(player)?.Club ?? -1;

    /// <summary>Returns the player's membership; null without a club.</summary>
    public Mate? MateOf(int player) =>
        database.Query($"SELECT player, club, rank, joined_at FROM club_member WHERE player = {player}", ReadMate).SingleOrDefault();

    /// <summary>Returns the members by rank, the founder first, and within a rank by the time when they joined.</summary>
    public IReadOnlyList<Mate> MatesIn(int club) =>
        database.Query($"SELECT player, club, rank, joined_at FROM club_member WHERE club = {club} ORDER BY rank, joined_at, player", ReadMate);

    public int CountIn(int club) => (int)database.Number($"SELECT count(*) FROM club_member WHERE club = {club}");

    /// <param name="since">When the player joined, in server seconds; null for now.</param>
    public void Enter(int player, int club, RankType rank, long? since = null) =>
        database.Execute($"INSERT INTO club_member (player, club, rank, joined_at) VALUES ({player}, {club}, {(int)rank}, {since ?? clock.Seconds})");

    public void SetRank(int player, RankType rank) => database.Execute($"UPDATE club_member SET rank = {(int)rank} WHERE player = {player}");

    public void Leave(Mate mate, bool wasKicked)
    {
        database.Execute($"DELETE FROM club_member WHERE player = {mate.Player}");
        database.Execute($"INSERT INTO club_exit VALUES ({mate.Player}, {mate.Club}, {clock.Seconds}, {wasKicked})");
    }

    /// <summary>Records a declined application as a removal, so that the villager doesn't apply again soon.</summary>
    public void Refuse(int player, int club) => database.Execute($"INSERT INTO club_exit VALUES ({player}, {club}, {clock.Seconds}, TRUE)");

    /// <summary>Returns how often the player has left clubs of their own accord since the given server second.</summary>
    public int ExitsOf(int player, long since) =>
        (int)database.Number($"SELECT count(*) FROM club_exit WHERE player = {player} AND NOT was_kicked AND left_at > {since} AND left_at <= {clock.Seconds}");

    public bool WasKicked(int player, int club, long since) =>
        database.Number(
            $"SELECT 1 FROM club_exit WHERE player = {player} AND club = {club} AND was_kicked AND left_at > {since} AND left_at <= {clock.Seconds}") > 0;

    /// <summary>Returns the club that the player has applied to; 0 for none.</summary>
    public int ApplicationOf(int player) => (int)database.Number($"SELECT club FROM club_application WHERE player = {player}");

    public IReadOnlyList<(int Player, int Club)> Applications =>
        database.Query($"SELECT player, club FROM club_application", static row => (row.GetInt32(0), row.GetInt32(1)));

    public void Apply(int player, int club) => database.Execute($"INSERT INTO club_application VALUES ({player}, {club})");

    public void Withdraw(int player) => database.Execute($"DELETE FROM club_application WHERE player = {player}");

    private static string KeyOf(string name) => name.ToUpperInvariant();

    private static Club Read(SqliteDataReader row) => new(row.GetInt32(0), row.GetString(1), row.GetString(3), (CommunityType)row.GetInt32(4), row.GetInt32(5),
        row.GetInt64(6), row.GetInt32(7), new(row.GetInt32(8), row.GetInt32(9), row.GetInt32(10), row.GetInt32(11)));

    private static Mate ReadMate(SqliteDataReader row) => new(row.GetInt32(0), row.GetInt32(1), (RankType)row.GetInt32(2), row.GetInt64(3));
}
