namespace Quillfern.Server.SideGames;

/// <summary>
/// Stores the stake of each player's last round of a game, or the highest chip in it. The client proposes it again after a restart.
/// </summary>
/// <param name="game">The name under which the game's stakes are stored. It must never change.</param>
internal sealed class LastStake(Services services, string game)
{
    /// <summary>The storage step of each feature with such a game. The first one creates the table for all.</summary>
    public const string STORAGE = """
        CREATE TABLE IF NOT EXISTS last_stake (
            account INTEGER NOT NULL REFERENCES account (id), game TEXT NOT NULL, chips INTEGER NOT NULL,
            PRIMARY KEY (account, game)) STRICT, WITHOUT ROWID
        """;

    /// <summary>How many times the player must have the stake for it to be proposed.</summary>
    private const int TIMES = 10;

    public void Save(int player, long chips) =>
        services.Database.Execute($"INSERT OR REPLACE INTO last_stake (account, game, chips) VALUES ({player}, {game}, {chips})");

    /// <summary>Returns the stake that the client should propose. Null if the player has none, or too few chips for it.</summary>
    public long? ToPropose(int player)
    {
        var stake = services.Database.Number($"SELECT chips FROM last_stake WHERE account = {player} AND game = {game}");
        return stake == 0 || services.Purse.Of(player).Chips < TIMES * stake ? null : stake;
    }
}
